#pragma once
#include "client/lib/window.h"
#include "engine/dataList.h"

// Whom the altar can turn partners into, by quality. Its end function is told the id of the AltarAdvance.
class XianJiPartnerWindow : public PickerWindow<std::uint16_t> {
public:
    void pushWindow();

protected:
    void showData() override;

private:
    KXDataList* list() const;

    struct State {
        std::size_t tab = 0;
    };
    PerOpening<State> now_{*this};
};
extern XianJiPartnerWindow xianJiPartnerWindow;
