// The loading screen of a match. It stays until all have loaded.
#pragma once

#include "game/level/BaseLoader.h"

namespace game {

class PvPLoader : public BaseLoader {
public:
    static void Load();
    DESCRIBED(PvPLoader)

protected:
    void InAnimEnded() override;
    void ShowMenu() override;
    void OnLevelInitialized(Ref<Object> target, int enemyID) override;
    void OnLevelFailed(std::string reason) override;
    void TellOfFailure() override;

private:
    bool hasLostConnection = false;
};

}
