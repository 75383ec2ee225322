/*
 * Makes the door to a scene and goes through doors; an empty door, or one whose scene has no
 * module, ends in the same short message and false.
 */
#include "client/menu/door.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"

Door enters(SceneID::Value scene) {
    return [scene](const Visit& visit) {
        SceneModule* const module = SceneModule::find(scene);
        if (!module) return go(nullptr, visit);
        module->setEndFun(visit.closed);
        sceneManage.gotoScene(scene);
        return module->getScene() != nullptr;
    };
}

bool go(const Door& door, const Visit& visit) {
    if (door) return door(visit);
    alert.show("此处还在修建，敬请期待");
    return false;
}
