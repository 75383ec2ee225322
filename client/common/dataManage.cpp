/*
 * Fills the game's tables by running the parsers of the data modules in one fixed sequence. The
 * partner module has its turn in two groups, one before the item tables and one at the end.
 */
#include "client/common/dataManage.h"

#include "client/common/timesCDConfigData.h"
#include "client/item/itemData.h"
#include "client/item/itemTemplateData.h"
#include "client/juXianTai/juXianTaiData.h"
#include "client/menu/menuData.h"
#include "client/partnerInfo/partnerInfoData.h"
#include "client/settings/reminders.h"

// The order binds: tables are built from those above them.
void parseXMLData() {
    juXianTaiData.parseXianYuanXML();
    partnerInfoData.parsePartnertemplateXML();  // kinds name their bonds
    partnerInfoData.parseMonsterXML();
    partnerInfoData.parsePartnerKaExpXML();
    parseTuiSongXML();
    itemTemplateData.parseItemTemplateXML();
    // Can't move above parsePartnertemplateXML, whose templates it extends.
    itemTemplateData.parseSpecialEquipment();  // adds to the partner templates
    itemTemplateData.parseExpTemplateXML();
    itemTemplateData.parseChestXML();
    itemTemplateData.parseGemRemoveXML();
    itemTemplateData.parseSuiteffectXML();
    itemData.parseStrengthConsumptionXML();
    juXianTaiData.parseShengXingXML();
    timesCDConfigData.parseTimesCDConfigXML();
    menuData.parseopenSystemInfoXML();
    partnerInfoData.parseAdvanceXML();
    partnerInfoData.parseFairyMagicXML();
    partnerInfoData.parseTianFuXML();
}
