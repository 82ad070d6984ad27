// The loading screen of a match. It stays until all have loaded.
#pragma once

#include "game/level/BaseLoader.h"

namespace game {

class PvPLoader : public BaseLoader {
public:
    static void Load();
    static void DropOut();  // of the match that is being loaded
    DESCRIBED(PvPLoader)

protected:
    void InAnimEnded() override;
    void ShowMenu() override;
    void OnLevelInitialized(const Ref<Object>& target) override;
    void OnLevelFailed(const std::string& reason) override;
    void TellOfFailure() override;

private:
    bool hasDroppedOut = false;
};

}
