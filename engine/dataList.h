#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/error.h"
#include "engine/scrollView.h"

namespace engine {

class Layout;

// One entry of a list: a node of its own, or a row that was read from a layout. It is as large as the list's items,
// unless it has a size.
class KXDataListItem : public Node {
public:
    static std::shared_ptr<KXDataListItem> create() { return make<KXDataListItem>(); }
};

// A list that scrolls. Fill it in reading order: the first item stands on top, on the left, or on page one. Several may
// stand side by side and below one another; such a block then takes the place of a single item. What is put straight
// into the list shows while it has no items; what is called "places" shows behind a few items that don't fill it.
class KXDataList : public ScrollView {
public:
    KXDataList();

    // Has a row for each entry, and lets `show` fill it:
    //     list->showRows(mails, [](Layout& row, const Mail& mail) { row.get<TextLabel>("title")->setText(mail.title);
    //     });
    // Rows that are there are filled again, so that the list stays where the player has scrolled it. An error in one
    // row costs that row.
    template <class Entries, class Show>
    void showRows(const Entries& entries, Show show) {
        std::size_t index = 0;
        for (const auto& entry : entries) {
            Layout& filled = row(index++);
            guarded([&] { show(filled, entry); });
        }
        while (count() > index) removeDataItem(item(index));
    }
    // The layout of its rows; in a layout file, `row` names it.
    void setRowLayout(std::string_view file) { rowLayout_ = file; }

    void setListItemSize(Size size);
    // How many items a block has: the lines of a list that goes down need columns, one that goes aside may have lines,
    // and a page both.
    void setBlock(std::size_t columns, std::size_t lines);
    void setGap(float points);
    // Empty room before the first item and after the last one.
    void setMargin(float points);
    // Every block is a page, and the list always comes to rest on one.
    void setUsePage(bool paged) { paged_ = paged; }

    // Any node will do: a row from a layout is put into an item of its own. Answers the item.
    KXDataListItem* addDataItem(const std::shared_ptr<Node>& row) { return insertDataItem(row, count()); }
    KXDataListItem* insertDataItem(const std::shared_ptr<Node>& row, std::size_t index);
    // While somebody still fetches what it will show, an empty list doesn't say that there is nothing.
    void setAwaiting(bool awaiting);
    // The items that the caller holds stay alive and can be added again.
    void removeDataItem(Node* item);
    void removeAll();
    std::size_t count() const { return items_.size(); }
    KXDataListItem* item(std::size_t index) const { return index < count() ? items_[index].get() : nullptr; }

    // Pages count from 1.
    std::size_t page() const;
    std::size_t pages() const { return (count() + perBlock() - 1) / perBlock(); }
    // Goes to the nearest page that there is.
    void turnToPage(std::size_t page, float seconds = 0.25f);
    // Told when another page came into view, by the player or by a call.
    void addEventPageLoad(std::function<void(std::size_t page)> handler);
    void removeEventPageLoad() { pageLoaded_ = nullptr; }

    void setSize(Size size) override;
    using Node::setSize;

protected:
    float restingPlace(float speed) override;
    void cameToRest() override;

private:
    Layout& row(std::size_t index);
    void arrange(std::size_t first);
    std::size_t perBlock() const { return columns_ * lines_; }
    // The room for each item of a block, and for all of them. Blocks and pages count from 0 here.
    Size cellSize(std::size_t block) const;
    Size blockSize(Size cell) const;
    // How far the list is scrolled when a block stands where the first one does at the start.
    float wayTo(std::size_t block) const;

    std::vector<std::shared_ptr<KXDataListItem>> items_;
    std::function<void(std::size_t)> pageLoaded_;
    std::string rowLayout_;
    Size itemSize_;
    float gap_ = 0, margin_ = 0;
    std::size_t columns_ = 1, lines_ = 1, pageTold_ = 1;
    bool paged_ = false, awaiting_ = false;
};

}  // namespace engine
