// Texts with markup and the widgets on one page, for scripted runs.
#include "client/common/sceneManage.h"
#include "client/lib/hyperLabel.h"
#include "client/lib/widgets.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/script.h"

namespace {
// Works downwards from y 740: a label 30 high puts the next one at 694, as 16 points stay free
// between them.
void showTexts(Node* page) {
    float y = 740;
    const auto put = [&](std::string_view markup, float size = 26, float width = 0) {
        const auto label = make<HyperLabel>(markup, size)->setGirdPoint(1)->setXY(40, y)->addTo(page);
        // The width has to be set before the height is read, so that a text that wraps pushes the
        // next one down by all its lines.
        label->setSize(width, 0);
        y -= label->size().height + 16;
    };
    put("<font color='#00ff00'>绿色</font>与<font color='#fd45ff'>紫色</font>，<font size='44'>大字</font>"
        "和<font size='16'>小字</font>站在同一行");
    put("<u>下划线 underlined</u>，<font color='#ffd060'><u>金色的下划线</u></font>，"
        "<font fontName='border32'>描边字体</font>，<font fontName='border' color='#ff7050'><u>描边的红字</u></font>");
    // The name looks like markup but goes through asTyped(), so its tags must appear as letters
    // and underline nothing. The item's name is formatted for two qualities, to compare them.
    for (const int quality : {3, 5})
        put(format(GameString::broadcastText[1], asTyped("<u>孙悟空</u>"),
                   format(GameString::itemQualityColor[quality], "混元一气太清神符")),
            22);
    // Long enough to wrap at 460, with coloured words along the way. The empty line in it stays,
    // because the constructor reads markup as setFontContent() does.
    put("不周山的<font color='#2bacff'>山门</font>已经重开，各路<u>仙友</u>请结伴而行。每日清晨五时，"
        "<font color='#fff000' size='32'>各处副本</font>的次数重新计算；\n\n三更之后，<font "
        "color='#00ff00'>蟠桃园</font>"
        "的土地会把当天摘下的桃子送到各位的背包里，请留出空位。",
        22, 460);
    // The words themselves say what to expect: two lines, an ellipsis in place of the rest, and a
    // green word that can't be seen any more. The cut has to cope with spans that end beyond it.
    const auto cut = make<HyperLabel>(
        "只有两行的位置：<font color='#2bacff'>多出来的<u>文字</u></font>在末尾用省略号代替，"
        "后面的<font color='#00ff00'>颜色</font>也就看不到了。",
        22);
    cut->setSize(380, 0);
    cut->setMaxLines(2);
    cut->setAlignment(TextAlign::center);
    cut->setGirdPoint(3)->setXY(980, 480)->addTo(page);
}

// Placed by hand at y 220 and below, while showTexts() comes down from above. Whoever adds a text
// there has to see that it ends before these.
void showWidgets(Node* page) {
    make<Button>("确定")->setXY(40, 220)->addTo(page);
    make<CheckBox>("记住密码")->setXY(180, 210)->addTo(page);
    make<RadioButton>("男")->setXY(340, 210)->addTo(page);
    make<RadioButtonList>(3, 2, 12)->setXY(420, 176)->addTo(page);
    make<ProgressBar>("barAmber.png", "barTrack.png", 60)->setXY(600, 200)->addTo(page);
    make<TextInput>("请输入名字", 280, 50)->setXY(40, 130)->addTo(page);
    make<StrokeLabel>("描边", colorLib::Red, 2, "Helvetica", 30)->setXY(390, 105)->addTo(page);
    make<Label>("文字")->setXY(450, 115)->addTo(page);
    make<Image>("common_item_yuanbao.png", false, "common/common_item")->setXY(520, 130)->addTo(page);
    make<Image>("common_item_yuanbao.png", true)->setXY(580, 130)->addTo(page);
    const auto frame = make<ScaleImage>("panelDark.png")->setXY(660, 150)->addTo(page);
    frame->setSize(300, 110);
    // A child of the frame, so its position counts from the frame and not from the page.
    make<BMFontLabel>("common/digitsGold", "1024")->setGirdPoint(5)->setXY(150, 55)->addTo(frame.get());
}

// The page hangs on the current scene, above what has a depth below 1000, and goes when that scene
// goes.
const SampleWindow sample("widgets", [] {
    auto* scene = sceneManage.getCurrScene();
    auto* page = scene->add(make<ColorLayer>(Color{48, 30, 44}), 1000);
    showTexts(page);
    showWidgets(page);
});
}  // namespace
