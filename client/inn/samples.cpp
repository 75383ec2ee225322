// What the inn shows of somebody new, for scripts that need no draw.
#include "client/inn/getPartnerNotice.h"
#include "engine/script.h"
#include "model/enumerations.h"

static const SampleWindow newPartner("getPartnerNotice", [] {
    getPartnerNotice.setSourceType(XianGuanHuoBanType::ZhaoMuLing);
    getPartnerNotice.showGetParnter(17);
});
