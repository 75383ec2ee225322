#include "client/login/serverListWindow.h"

#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "engine/dataList.h"

ServerListWindow serverListWindow;

void ServerListWindow::pushWindow() {
    if (!open("login/serverList")) return;
    loginScene.showServer(*get("nodeLastServer"), loginScene.chosenServer());
    onTap("nodeLastServer", [this] { close(); });
    get<KXDataList>("scrollServerList")->showRows(loginData.servers, [this](Layout& row, const auto& server) {
        loginScene.showServer(row, server.first);
        auto* const button = row.get<MenuItem>("btnServer");
        const auto chosen = row.get("imgSelect")->shared_from_this();
        chosen->removeFromParent();
        button->setSelectedImage(chosen);
        button->setSelected(server.first == loginScene.chosenServer());
        onTap(button, [this, id = server.first] {
            loginScene.chooseServer(id);
            close();
        });
    });
}
