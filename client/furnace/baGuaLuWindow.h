#pragma once
#include <array>

#include "client/common/runningBar.h"
#include "client/lib/window.h"
#include "model/packets/itemEquipment.h"

struct EmbedgemLvInfo;
struct Partner;
struct PlayerItem;

// The furnace of the eight trigrams, with what the partners wear:
//   rongLian.cpp   it gets stronger, for coins or by eating others
//   xiangQian.cpp  gems are set into it and taken out, also of what lies in the bag
//   heCheng.cpp    gems become better ones
class BaGuaLuWindow : public Window {
public:
    enum Tab : std::uint8_t { RongLian = 1, XiangQian = 2, HeCheng = 3 };

    void pushWindow(Tab tab = RongLian);

private:
    using Item = std::shared_ptr<PlayerItem>;
    static constexpr std::size_t mostMaterials = 4;

    void showData() override;
    void showHints();

    // --- who wears what
    void choosePartner(std::int64_t partnerID);
    void chooseItem(std::uint32_t itemID);
    Item chosenItem() const;
    void showPartners();
    void showEquipment();
    void showPiece(Node* slot, const Item& item);

    // --- strengthening
    void bindStrengthening();
    void showStrengthening();
    void showMaterials(const PlayerItem& item);
    void strengthen(packet::StrengthenItem::Mode mode);
    void chooseMaterial(std::size_t place);
    void addMaterials();
    void feed();
    void blaze(std::uint32_t itemID);
    std::vector<Item> chosenMaterials() const;  // one for each unit

    // --- gems in equipment
    void showEmbedding();
    void showPlaces(const Item& item);
    void showEquipmentWithGems();
    void chooseGem();
    void embed(std::uint32_t gemItemID);
    void removeGems();

    // --- gems become others
    void showComposing();
    // Nothing for the best of its kind.
    static const EmbedgemLvInfo* ruleOf(std::uint16_t gemID);
    static bool enoughGems(std::uint16_t gemID);
    static bool composes(const Item& gem);  // it is one of enough, and there are the coins
    void tapGem(const Item& gem);
    void compose();

    struct State {
        Tab tab = RongLian;
        std::int64_t partnerID = 0;
        std::uint32_t itemID = 0;                              // what he wears there
        std::array<std::uint32_t, mostMaterials> materials{};  // to be eaten, by item id; one of a stack each
        RunningBar exp{0.5f};
        std::uint32_t embedID = 0;    // whose gems are shown, worn or not
        std::uint32_t gemItemID = 0;  // the gem that was tapped last
        std::uint16_t gemID = 0;      // which is to become a better one
    };
    PerOpening<State> now_{*this};
};
extern BaGuaLuWindow baGuaLuWindow;
