#include "client/login/serverListWindow.h"

#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "engine/dataList.h"

void ServerListWindow::pushWindow() {
    if (!open("login/serverList")) return;
    loginScene.showServer(*get("nodeLastServer"), loginScene.chosenServer());
    onTap("nodeLastServer", [this] { close(); });
    get<KXDataList>("scrollServerList")->showRows(loginData.servers, [this](Layout& row, const auto& server) {
        loginScene.showServer(row, server.first);
        onTap(row.get<MenuItem>("btnServer"), [this, id = server.first] {
            loginScene.chooseServer(id);
            close();
        });
    });
}
