#include "client/login/serverListWindow.h"

#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "engine/dataList.h"

void ServerListWindow::pushWindow() {
    if (!open("login/serverList")) return;
    loginScene.showServer(*get("nodeLastServer"), loginScene.chosenServer());
    onTap("nodeLastServer", [this] { close(); });
    auto* list = get<KXDataList>("scrollServerList");
    for (const auto& [serverID, server] : loginData.servers) {
        const auto row = Layout::read("login/serverItem");
        loginScene.showServer(*row, serverID);
        onTap(row->get<MenuItem>("btnServer"), [this, id = serverID] {
            loginScene.chooseServer(id);
            close();
        });
        list->addDataItem(row);
    }
}
