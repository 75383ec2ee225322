/*
 * Builds a one-screen scene with a panel, a title and a start button, all placed relative to the
 * middle of the director's size. Tapping start only changes the title's text.
 */
#include "client/placeholder.h"

#include "engine/director.h"
#include "engine/menu.h"
#include "engine/pictures.h"
#include "engine/textLabel.h"

std::shared_ptr<Node> placeholderScene() {
    pictures.loadSheet("common/theme", true);
    auto scene = make<Scene>();
    const Point middle{director.size().width / 2, director.size().height / 2};
    auto* panel = scene->add(make<NineSlice>("panel.png"));
    panel->setSize(640, 420);
    panel->setPosition(middle);
    auto* title = scene->add(make<TextLabel>("不周山", "Helvetica", 72, Color{255, 214, 120}));
    title->setName("title");
    title->setPosition(middle + Point{0, 70});
    auto* start = scene->add(make<MenuItem>("buttonJade_up.png", "buttonJade_down.png"));
    start->setName("start");
    start->setSize(220, 72);
    start->setPosition(middle - Point{0, 90});
    start->setLabel(make<TextLabel>("进入山门", "Helvetica", 28));
    // The handler keeps a raw pointer to the title, so the title must outlive the button's taps.
    start->onTap([title](auto, auto) { title->setText("山门未开"); });
    return scene;
}
