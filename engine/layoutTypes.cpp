// The node types that every layout may use.
#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/editBox.h"
#include "engine/emitter.h"
#include "engine/figure.h"
#include "engine/layout.h"
#include "engine/layoutElement.h"
#include "engine/menu.h"
#include "engine/pictures.h"
#include "engine/progressTimer.h"
#include "engine/sprite.h"
#include "engine/tableView.h"
#include "engine/textArea.h"
#include "engine/textLabel.h"

namespace engine {

namespace {
// Shared by sprites, nine-slices and progress timers. The flags only ever switch something on, so
// without them the node keeps what it was made with.
void applyToSprite(Sprite& sprite, const LayoutElement& element) {
    // One without a picture waits for the code to show one.
    if (const auto picture = element.text("picture"); !picture.empty()) {
        const auto frame = pictures.frame(picture);
        // The second lookup is given the file and line of the element, so that it can be traced to
        // the place that names the picture.
        sprite.setFrame(frame ? frame : pictures.find(picture, fmt::format("{}:{}: ", element.file, element.line)));
    }
    if (element.flag("grey")) sprite.setGrey(true);
    if (element.flag("flipped")) sprite.setFlipped(true);
    if (element.flag("glow")) sprite.setBlend(Blend::add);
}

std::shared_ptr<Node> makeSprite(const LayoutElement& element, Size) {
    auto sprite = make<Sprite>();
    applyToSprite(*sprite, element);
    return sprite;
}

std::shared_ptr<Node> makeNineSlice(const LayoutElement& element, Size) {
    auto slice = make<NineSlice>();
    applyToSprite(*slice, element);
    slice->setRepeated(element.flag("repeated"));
    return slice;
}

// In layouts all have their place by the middle.
template <class AnyLayer>
std::shared_ptr<AnyLayer> byMiddle(std::shared_ptr<AnyLayer> layer) {
    // The anchor is set for the layer first, then placeByAnchor() makes its position refer to it.
    layer->setAnchor(0.5f, 0.5f);
    layer->placeByAnchor();
    return layer;
}

std::shared_ptr<Node> makeColorLayer(const LayoutElement&, Size) { return byMiddle(make<ColorLayer>(Color{0, 0, 0})); }

std::shared_ptr<Node> makeClip(const LayoutElement&, Size) { return byMiddle(make<ClippingLayer>()); }

// Shared by labels and buttons. Without `fontSize` the label is given 0.
void applyToText(TextLabel& label, const LayoutElement& element) {
    label.setFont(element.text("font", "Helvetica"), element.number("fontSize"));
    // The defaults come from the label's font, so setFont() has to come before.
    const float outline = element.number("outline", label.font().outline);
    const Color outlineColor = element.color("outlineColor", label.font().outlineColor);
    label.setOutline(outline, outlineColor);
}

std::shared_ptr<Node> makeLabel(const LayoutElement& element, Size around) {
    auto label = make<TextLabel>(element.text("text"));
    // The text is read above and the rest there, which lets other types reuse applyToLabel() with
    // a text from elsewhere.
    applyToLabel(*label, element, around);
    return label;
}

// Digits that are pictures.
std::shared_ptr<Node> makeNumber(const LayoutElement& element, Size around) {
    auto number = make<Digital>(element.text("font"));
    number->setText(element.text("text"));
    // `width` limits the digits here and does not set the node's size; 0 stands for a missing one.
    number->setMaxWidth(element.length("width", around.width, 0));
    return number;
}

// Shared by the one-line input and the text area. Without `maxLength` the field is given 0.
void applyToField(TextField& field, const LayoutElement& element) {
    field.setText(element.text("text"));
    field.setPlaceholder(element.text("placeholder"));
    field.setMaxLength(static_cast<int>(element.integer("maxLength")));
}

std::shared_ptr<Node> makeInput(const LayoutElement& element, Size around) {
    // Both may be parts of the parent: width="50%" in one 600 wide gives 300. Without them the
    // field is 280 by 48.
    const Size size{element.length("width", around.width, 280), element.length("height", around.height, 48)};
    auto field = make<EditBox>(size, element.text("picture"));
    field->setFont(element.text("font", "Helvetica"), element.number("fontSize"));
    field->setPassword(element.flag("password"));
    applyToField(*field, element);
    return field;
}

std::shared_ptr<Node> makeTextArea(const LayoutElement& element, Size around) {
    const Size size{element.length("width", around.width, 400), element.length("height", around.height, 200)};
    auto area = make<KXTextArea>("", element.text("font", "Helvetica"), element.number("fontSize"), size,
                                 element.text("picture"));
    applyToField(*area, element);
    return area;
}

std::shared_ptr<Node> makeFigure(const LayoutElement& element, Size) {
    auto figure = make<Figure>();
    if (const auto name = element.text("figure"); !name.empty()) figure->setFigure(std::string(name));
    return figure;
}

// More than a screen has room for would keep the game busy for good.
int countOf(const LayoutElement& element, int otherwise = 0) {
    constexpr std::int64_t most = 1000;
    const std::int64_t count = element.integer("count", otherwise);
    // Only too many is complained of. 5000 gives a complaint and 1000, while -3 quietly becomes 0.
    if (count > most) element.complain(fmt::format("a count is at most {}", most));
    // Clamped while still 64 bits wide, as a huge count could turn into any number when cut down
    // to int.
    return static_cast<int>(std::clamp<std::int64_t>(count, 0, most));
}

std::shared_ptr<Node> makeEmitter(const LayoutElement& element, Size) {
    auto emitter = make<Emitter>();
    if (const auto picture = element.text("picture"); !picture.empty()) emitter->setPicture(picture);
    auto& look = emitter->look;
    const auto range = [&](const char* name, Emitter::Range usual) {
        // A size serves as a pair here: speed="100 200" comes back as width 100 and height 200,
        // which are `from` and `to` of the range.
        const Size pair = element.size(name, {usual.from, usual.to});
        return Emitter::Range{pair.width, pair.height};
    };
    // Where the emitter's own value is passed as the default, a missing attribute leaves it alone.
    // The others, such as `spread` and `gravity`, are set to 0 or no when missing.
    look.count = countOf(element, look.count);
    look.life = element.number("life", look.life);
    look.spread = element.number("spread");
    look.loop = element.flag("loop");
    look.speed = range("speed", look.speed);
    look.direction = range("direction", look.direction);
    look.gravity = element.number("gravity");
    look.drag = element.number("drag");
    look.size = range("size", look.size);
    look.turn = range("turn", look.turn);
    look.follows = element.flag("follows");
    look.swirl = element.number("swirl");
    look.from = element.color("color");
    // Read after the first colour, which it falls back to: without `endColor` the colour doesn't
    // change.
    look.to = element.color("endColor", look.from);
    look.fadeIn = element.number("fadeIn", look.fadeIn);
    // Glow is on unless the file says no, the other way round than for sprites.
    if (!element.flag("glow", true)) look.blend = Blend::normal;
    return emitter;
}

std::shared_ptr<Node> makeProgress(const LayoutElement& element, Size) {
    auto progress = make<ProgressTimer>();
    applyToSprite(*progress, element);
    const int type = element.choice("type", {"bar", "radial"}, 0);
    // The choice gives a place in the list above, so 0 is "bar", also when the value is missing or
    // wrong.
    progress->setType(type == 0 ? ProgressTimer::Type::bar : ProgressTimer::Type::radial);
    progress->setPercentage(element.number("percentage"));
    return progress;
}

// "buttonJade" stands for buttonJade_up.png, _down and _disabled, as far as they exist; any other name for itself.
std::shared_ptr<Node> buttonImage(std::string_view picture, std::string_view state) {
    // A state without a picture gives no node, and the button is then made with null for it.
    if (picture.empty()) return nullptr;
    auto frame = pictures.frame(fmt::format("{}_{}.png", picture, state));
    // Only "up" falls back to the plain name. If "down" or "disabled" has no picture of its own,
    // the answer is null rather than a second copy of the usual one.
    if (!frame && state == "up") frame = pictures.find(picture);
    if (!frame) return nullptr;
    // Pictures with insets are meant to be stretched between them, which takes a NineSlice.
    const auto image =
        frame->insets == SpriteFrame::Insets{} ? make<Sprite>() : std::shared_ptr<Sprite>(make<NineSlice>());
    image->setFrame(frame);
    return image;
}

std::shared_ptr<Node> makeButton(const LayoutElement& element, Size) {
    const auto picture = element.text("picture"), pressed = element.text("pressed");
    // `pressed` names another picture, whose "up" image serves as this button's "down". With
    // picture="buttonJade" alone, buttonJade_down.png is tried.
    auto button = make<MenuItem>(buttonImage(picture, "up"),
                                 pressed.empty() ? buttonImage(picture, "down") : buttonImage(pressed, "up"),
                                 buttonImage(picture, "disabled"));
    // Made even without a text, so that font, outline and colour are asked for each time.
    // Otherwise check() would call them unknown on a button that gets its text later.
    const auto label = make<TextLabel>(element.text("text"));
    applyToText(*label, element);
    label->setColor(element.color("textColor"));
    if (!label->text().empty()) button->setLabel(label);
    // Comes after setLabel(), so the shift is added to the position the label has by then.
    label->setPosition(label->position() + Point{element.number("textX"), element.number("textY")});
    button->setSound(element.text("sound"));
    button->setEnabled(element.flag("enabled", true));
    button->setSelected(element.flag("selected"));
    return button;
}

// A button with two looks that take turns.
std::shared_ptr<Node> makeToggle(const LayoutElement& element, Size) {
    // Both pictures are given to plain sprites by name, without the _up and _down endings that a
    // button looks for.
    auto toggle = make<ToggleMenuItem>(make<Sprite>(element.text("picture")), make<Sprite>(element.text("second")));
    toggle->setSound(element.text("sound"));
    return toggle;
}

// Only for buttons that share a priority or are switched off together: others need none.
std::shared_ptr<Node> makeMenu(const LayoutElement& element, Size) {
    auto menu = byMiddle(make<KXMenu>());
    // Without `priority` it gets the same default as the views that scroll, so menus and views
    // start out equal.
    menu->setPriority(static_cast<int>(element.integer("priority", KXMenu::defaultPriority)));
    return menu;
}

// --- what scrolls
template <class View>
std::shared_ptr<View> makeView(const LayoutElement& element) {
    // What scrolling views, lists and tables have in common. Each maker adds its own attributes to
    // the view that comes back.
    auto view = make<View>();
    view->setDirection(element.choice("direction", {"vertical", "horizontal"}, 0) == 0
                           ? ScrollView::Direction::vertical
                           : ScrollView::Direction::horizontal);
    view->setTouchPriority(static_cast<int>(element.integer("priority", KXMenu::defaultPriority)));
    return view;
}

std::shared_ptr<Node> makeScroll(const LayoutElement& element, Size) {
    auto view = makeView<ScrollView>(element);
    // The size of what scrolls, not of the window onto it. It takes two plain numbers, no parts of
    // the parent.
    view->setContentSize(element.size("content"));
    return view;
}

std::shared_ptr<Node> makeList(const LayoutElement& element, Size) {
    auto list = makeView<KXDataList>(element);
    // Only the name of the row's layout is handed on here; the rows themselves are added by
    // fillList().
    list->setRowLayout(element.text("rows"));
    // Raised to 1 before the cast, since -1 as std::size_t would be an enormous number.
    list->setBlock(static_cast<std::size_t>(std::max<std::int64_t>(1, element.integer("columns", 1))),
                   static_cast<std::size_t>(std::max<std::int64_t>(1, element.integer("lines", 1))));
    list->setGap(element.number("gap"));
    list->setMargin(element.number("margin"));
    list->setUsePage(element.flag("paged"));
    return list;
}

// Runs as the list's `finish` and adds `count` rows, each built by a read of its own, so no two
// share a node. Without `count` the list stays empty for the code to fill.
void fillList(Node& node, const LayoutElement& element, const std::vector<Node*>&) {
    const auto rows = element.text("rows");
    for (int left = countOf(element); left > 0; --left) static_cast<KXDataList&>(node).addDataItem(Layout::read(rows));
}

std::shared_ptr<Node> makeTable(const LayoutElement& element, Size) { return makeView<TableView>(element); }

// --- nodes that place their children
struct Box {
    Node* node;
    // As large as the child shows: 100 wide at a scale of 0.5 is 50.
    float width, height;
};

// Keeps the order of the children, which the arranging functions rely on when they pair a box with
// its element by index.
std::vector<Box> boxes(const std::vector<Node*>& children) {
    std::vector<Box> found;
    for (Node* child : children)
        found.push_back({child, child->size().width * child->scaleX(), child->size().height * child->scaleY()});
    return found;
}

// Puts the child's middle somewhere; x and y of the file then move it from there.
void put(const Box& box, const LayoutElement& element, float x, float y) {
    // A position refers to the node's anchor, so it is moved from the middle by the anchor's
    // distance. A child 100 wide whose middle belongs at 50 gets x = 0 with its anchor at the
    // left, and 50 with it in the middle.
    const Point anchor = box.node->anchor();
    // The whole is 0, so only points count here: "50%+5" moves the child by 5.
    box.node->setPosition(x + (anchor.x - 0.5f) * box.width + element.length("x", 0, 0),
                          y + (anchor.y - 0.5f) * box.height + element.length("y", 0, 0));
}

// Lays the children side by side from the left and makes the node just large enough for them.
// Needs element.children[index] to be the element that children[index] was built from.
void arrangeRow(Node& node, const LayoutElement& element, const std::vector<Node*>& children) {
    // `across` is the share of the spare height below a child: 0 at the bottom, 0.5 in the center,
    // 1 at the top. In a row 100 high, a centered child of 40 has its middle at 20 + 0.5 * 60 =
    // 50.
    const float gap = element.number("gap", 10),
                across = 0.5f * static_cast<float>(element.choice("align", {"bottom", "center", "top"}, 1));
    const auto all = boxes(children);
    float x = 0, height = 0;
    for (const auto& box : all) height = std::max(height, box.height);
    for (std::size_t index = 0; index < all.size(); ++index) {
        const Box& box = all[index];
        put(box, element.children[index], x + box.width / 2, box.height / 2 + across * (height - box.height));
        // Children 50 and 30 wide with a gap of 10 have their middles at 25 and 75 and leave x at
        // 100.
        x += box.width + gap;
    }
    // One gap too many has been added, so the 100 becomes 90. An empty row would come to -10 and
    // is kept at 0.
    node.setSize(std::max(0.f, x - gap), height);
}

// Stacks the children with the first on top. As y grows upwards, the full height has to be known
// before the first can be placed, hence the two passes.
void arrangeColumn(Node& node, const LayoutElement& element, const std::vector<Node*>& children) {
    const float gap = element.number("gap", 10),
                across = 0.5f * static_cast<float>(element.choice("align", {"left", "center", "right"}, 1));
    const auto all = boxes(children);
    // Starting one gap below zero makes up for the gap added with each child. Heights 40 and 20
    // with a gap of 10 give -10 + 50 + 30 = 70.
    float width = 0, y = all.empty() ? 0 : -gap;
    for (const auto& box : all) {
        width = std::max(width, box.width);
        y += box.height + gap;
    }
    node.setSize(width, y);
    for (std::size_t index = 0; index < all.size(); ++index) {
        const Box& box = all[index];
        // Here y is the top edge of the child. In the column 70 high, the first has its middle at
        // 50, and the second, whose top is at 20, at 10.
        put(box, element.children[index], box.width / 2 + across * (width - box.width), y - box.height / 2);
        y -= box.height + gap;
    }
}

// Gives every child a cell as large as the widest and the highest of them and centers it there.
// Cells fill from the left, row by row from the top.
void arrangeGrid(Node& node, const LayoutElement& element, const std::vector<Node*>& children) {
    const auto columns = static_cast<std::size_t>(std::max<std::int64_t>(1, element.integer("columns", 1)));
    const float gap = element.number("gap", 10), rowGap = element.number("rowGap", gap);
    const auto all = boxes(children);
    float width = 0, height = 0;
    for (const auto& box : all) {
        width = std::max(width, box.width);
        height = std::max(height, box.height);
    }
    // Fewer children than columns make the grid only as wide as they need. Rows are rounded up: 7
    // children in 3 columns give (7 + 2) / 3 = 3.
    const std::size_t across = std::min(columns, all.size()), rows = (all.size() + columns - 1) / columns;
    const auto length = [](std::size_t count, float each, float between) {
        // Three cells of 50 with 10 between are 3 * 60 - 10 = 170. None must give 0, not minus a
        // gap.
        return count == 0 ? 0 : static_cast<float>(count) * (each + between) - between;
    };
    node.setSize(length(across, width, gap), length(rows, height, rowGap));
    // With 3 columns, index 4 stands in the second column of the second row.
    for (std::size_t index = 0; index < all.size(); ++index)
        put(all[index], element.children[index], static_cast<float>(index % columns) * (width + gap) + width / 2,
            node.size().height - static_cast<float>(index / columns) * (height + rowGap) - height / 2);
}

std::shared_ptr<Node> makeArranged(const LayoutElement&, Size around) {
    auto node = make<Node>();
    node->setAnchor(0.5f, 0.5f);
    // This size is provisional. The children are built against it, so 50% in a row means half of
    // the row's parent; the arranging function then sets the real size.
    node->setSize(around);  // for lengths of the children
    return node;
}
}  // namespace

void applyToLabel(TextLabel& label, const LayoutElement& element, Size around) {
    applyToText(label, element);
    // Lines are wrapped inside a width; a box without a height is as high as its text. The text grows away from the
    // anchor.
    const Point anchor = element.anchor("anchor", {0.5f, 0.5f});
    // Without `align` the text follows the anchor: x of 0, 0.5 or 1 gives 0, 1 or 2, so left,
    // center or right. Fractions between are cut down, 0.3 to left. The casts below need TextAlign
    // and TextVerticalAlign to list their values in the order of these words.
    const int align = element.choice("align", {"left", "center", "right"}, static_cast<int>(2 * anchor.x));
    // Turned round, as the words start at the top while y starts at the bottom: y = 1 gives 0,
    // which is top.
    const int valign = element.choice("valign", {"top", "middle", "bottom"}, static_cast<int>(2 - 2 * anchor.y));
    label.setAlignment(static_cast<TextAlign>(align), static_cast<TextVerticalAlign>(valign));
    // A missing width or height is passed as 0. Percentages refer to the parent, not to the text.
    label.setSize({element.length("width", around.width, 0), element.length("height", around.height, 0)});
    label.setMaxLines(static_cast<int>(element.integer("lines")));
    label.setSmallestFontSize(element.number("smallest"));
}

// Gives each type its maker, its extent and, where needed, the node its children go into and the
// step after they stand. A maker that reads `width` or `height` itself has to be marked `own`;
// rows, columns and grids are too, as their last step sets the size. Children of a scroll go into
// its container and so move with it.
std::map<std::string, LayoutType, std::less<>> engineLayoutTypes() {
    return {
        {"sprite", {makeSprite}},
        {"nineslice", {makeNineSlice, LayoutType::covers}},
        {"colorlayer", {makeColorLayer, LayoutType::covers}},
        {"clip", {makeClip, LayoutType::covers}},
        {"label", {makeLabel, LayoutType::own}},
        {"number", {makeNumber, LayoutType::own}},
        {"input", {makeInput, LayoutType::own}},
        {"textarea", {makeTextArea, LayoutType::own}},
        {"progress", {makeProgress}},
        {"emitter", {makeEmitter}},
        {"figure", {makeFigure}},
        {"button", {makeButton}},
        {"toggle", {makeToggle}},
        {"menu", {makeMenu, LayoutType::covers}},
        {"scroll",
         {makeScroll, LayoutType::covers,
          [](Node& node) -> Node& { return static_cast<ScrollView&>(node).container(); }}},
        {"list", {makeList, LayoutType::covers, nullptr, fillList}},
        {"table", {makeTable, LayoutType::covers}},
        {"row", {makeArranged, LayoutType::own, nullptr, arrangeRow}},
        {"column", {makeArranged, LayoutType::own, nullptr, arrangeColumn}},
        {"grid", {makeArranged, LayoutType::own, nullptr, arrangeGrid}},
    };
}

}  // namespace engine
