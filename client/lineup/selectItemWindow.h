#pragma once
#include <memory>
#include <vector>

#include "client/lib/window.h"

struct Partner;

// Picks a partner who is free, an assistant (who may sit on the bench), a fighter (who may also assist), or a piece of
// equipment out of the bag: its end function is told the id.
//
//     openOver(getWindow(), selectItemWindow, SelectItemWindow::Partner);
//     openOver(getWindow(), selectItemWindow, SelectItemWindow::Equipment, EquipmentType::Weapon);
class SelectItemWindow : public PickerWindow<std::uint32_t> {
public:
    enum SelectItemType : std::uint8_t { Partner = 1, Equipment = 2, Fighter = 3, Assistant = 4 };

    // Of equipment, one kind or any (0), for whoever shall wear it. Of partners, who may leave his seat on the bench.
    void pushWindow(SelectItemType type, int kind = 0, const std::shared_ptr<::Partner>& wearer = nullptr);

private:
    void showData() override;
    std::vector<std::shared_ptr<::Partner>> candidates() const;  // the best first
    void showPartners();
    void showPartner(Layout& row, const std::shared_ptr<::Partner>& partner);
    void showEquipment();

    struct State {
        SelectItemType type = Partner;
        int kind = 0;
        std::shared_ptr<::Partner> wearer;
    };
    PerOpening<State> now_{*this};
};
extern SelectItemWindow selectItemWindow;
