#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/scrollView.h"

namespace engine {

// What a table view asks for.
struct TableViewEventHandler {
    Size cellSize;
    std::function<std::size_t()> numberOfCells;
    // The cell for an index, from 0: the one that is handed in, which scrolled away and is to be filled again, or a new
    // one if there is none. Nothing leaves the place blank.
    std::function<std::shared_ptr<Node>(std::size_t index, const std::shared_ptr<Node>& recycled)> cell;
};

// A list of equal cells that makes only those in sight. The first stands on top, or on the left.
class TableView : public ScrollView {
public:
    TableView() { becomeList(); }

    void setTableHandler(TableViewEventHandler handler);
    // Asks for everything anew, and stays where it is as far as it can.
    void reloadData();
    // A cell in sight, or nothing. Cells carry their index as tag.
    Node* cellAtIndex(std::size_t index) const;

protected:
    void moved() override;

private:
    TableViewEventHandler handler_;
    std::size_t count_ = 0;
    std::vector<std::shared_ptr<Node>> spare_;
    bool filling_ = false;
};

}  // namespace engine
