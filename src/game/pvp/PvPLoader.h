// The loading screen of a match. It stays until all have loaded.
#pragma once

#include "game/hunt/BaseLoader.h"

namespace game {

class GenericItemList;
class GenericListItem;

class PvPLoader : public BaseLoader {
public:
    static void Load();
    static void TellOfWaiting();  // this player's level stands
    void FadeAndDestroy();
    static void DropOut(bool isTold);  // of the match that is being loaded; he isn't told when he wants it
    DESCRIBED(PvPLoader)

protected:
    void Created() override;
    void Frame() override;
    void InAnimEnded() override;
    void ShowMenu() override;
    void OnLevelInitialized(const Ref<Object>& target) override;
    void OnLevelFailed(const std::string& reason) override;
    void ReturnCost() override {}  // a match has none
    void TellOfFailure() override;

private:
    void ShowPoints();
    void ShowSeats();

    Ref<GenericListItem> points;  // that each event brings
    Ref<GenericItemList> seats;   // his own first
    Ref<Object> waiting;
    bool hasDroppedOut = false;
};

}
