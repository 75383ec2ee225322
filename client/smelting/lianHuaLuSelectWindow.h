#pragma once
#include "client/lib/window.h"
#include "client/smelting/lianHuaLuData.h"

// What goes into the smelting furnace: up to five things of one kind, or one to be born anew. However it is closed, its
// end function is told what is ticked then.
class LianHuaLuSelectWindow : public Window {
public:
    // The list begins at the one that the player has tapped in the fire, if he has.
    void pushWindow(const LianHuaChoice& choice, bool rebirth, std::uint32_t tapped);
    void setEndFun(std::function<void(const LianHuaChoice&)> endFun);

private:
    void showData() override;
    LianHuaLuDataModule::Materials materials() const;
    void showMaterial(Layout& row, const LianHuaMaterial& material);
    void toggle(std::uint32_t id);
    bool isChosen(std::uint32_t id) const;

    struct State {
        LianHuaKind::Value tab = LianHuaKind::huoBan;
        bool rebirth = false;
        std::size_t most = 0;
    };
    PerOpening<State> now_{*this};
    LianHuaChoice choice_;
};
extern LianHuaLuSelectWindow lianHuaLuSelectWindow;
