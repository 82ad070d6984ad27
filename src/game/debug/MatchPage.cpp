// Begins a match, and shows what the client keeps of its fighters beside those whom the service has in the room.
#include "game/debug/DebugMenu.h"
#include "game/debug/DebugPages.h"
#include "game/debug/SpawnViews.h"
#include "game/level/Level.h"
#include "game/pages/MenuActions.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/PlayerMove.h"

#include <sstream>

namespace game {

namespace {

struct ChosenMatch {
    std::optional<int> players;  // none: as many as last time
};

// What a fighter's clothes and perks do for him: all that isn't 0, and how often a perk of chance fires.
template<class Record> void DescribeEffects(std::ostream& text, Record effects) {
    // Walks through the members and calls itself for nested records, so a member that is neither
    // Stats nor a number must have EachMember too. Zeros are skipped: members of 0 and 5 print
    // only the second.
    effects.EachMember([&]<class T>(std::string_view name, T& value) {
        if constexpr (std::is_same_v<T, Stats>) {
            // A perk is shown only when it is available and has its content; the content is read
            // through a pointer that may be null.
            if (value.available && value.contentData)
                text << " " << name << " " << value.contentData->procChance << "%";
        } else if constexpr (std::is_arithmetic_v<T>) {
            if (value != 0) text << " " << name << " " << value;
        } else {
            DescribeEffects(text, value);
        }
    });
}

std::string Describe(const PlayerState& player) {
    std::ostringstream text;
    text << "actorId " << player.actorId << " gameState " << NameOf(player.gameState) << " isAI "
         << (player.isAI ? "True" : "False") << " score " << player.score << " trophies " << player.trophies
         << " kills " << player.kills << " deaths " << player.deaths << " totalShots " << player.totalShots
         << "\n    shotInTarget " << player.shotInTarget << " accuracy " << player.Accuracy() << " pvpRank "
         << player.pvpRank << " regionCode " << player.regionCode;
    // Event points vary in number from fighter to fighter, so they follow the fixed fields, each
    // with the name of its type.
    for (const auto& [type, points] : player.eventPoints) text << " " << NameOf(type) << " " << points;
    text << "\n   ";
    DescribeEffects(text, player.characterStats);
    return text.str();
}

std::string DescribePlayers(const PvPMultiplayerClient& client) {
    std::vector<std::shared_ptr<PlayerState>> players;
    for (const auto& [number, player] : global<Roster>().players) players.push_back(player);
    // Sorted by actorId, so that the order matches that of the room's numbers in DescribeRoom and
    // the two lists can be compared.
    std::ranges::sort(players, {}, [](const auto& player) { return player->actorId; });
    std::string text = "The client: " + NameOf(client.GetStatus());
    for (const auto& player : players) text += "\n" + player->name + ": " + Describe(*player);
    return text;
}

std::string DescribeRoom() {
    const online::RoomState* room = global<online::Realtime>().Room();
    // Copied, so that sorting doesn't touch the room's own list. Without a room the copy is empty
    // and the text says "0 in the room"; players 3 and 1 give "2 in the room 1 3".
    std::vector<int> numbers = room ? room->players : std::vector<int>();
    std::ranges::sort(numbers);
    std::string text = std::to_string(numbers.size()) + " in the room";
    for (const int number : numbers) text += " " + std::to_string(number);
    return text;
}

// From now on the player can look no further than a bot that stands in his place.
void SetAISpawnRange() {
    // Without a local fighter there is no spawn point to compare, and nothing changes. With one, a
    // current level is taken for granted.
    const auto player = PvPPlayer::Local();
    if (!player) return;
    const auto view = Level::Current()->aim;
    for (const Ref<PlayerMove>& place : FindAll<PlayerMove>())
        if (place->Index == player->GetSpawnPointNo())
            view->SetAimArea(-place->botLeftMaxRotation, place->botRightMaxRotation, -place->botDownMaxRotation,
                             place->botUpMaxRotation);
}

}

void MatchPage() {
    // A reference to the global choice, so that a press here still holds at the next drawing.
    std::optional<int>& players = global<ChosenMatch>().players;
    // Each press goes one step on: from none to 2, then 3, then 4, and back to 2. After the first
    // press "as last time" doesn't come back.
    if (DebugButton(players ? std::to_string(*players) + " players" : "Players as last time"))
        players = players == 4 ? 2 : players.value_or(1) + 1;
    if (DebugButton("Search")) {
        MenuActions::DropPopups();
        PvPMultiplayerClient::Instance()->SearchForGame(players);
        global<DebugMenu>().isOpen = false;
    }
    if (DebugButton("Match at once")) {
        const auto client = PvPMultiplayerClient::Instance();
        // A search under way is kept, and InstantLoad then acts on it; otherwise one has to be
        // started first.
        if (!client->IsSearching()) {  // else with those who wait already
            MenuActions::DropPopups();
            client->SearchForGame(players);
        }
        client->InstantLoad();
        global<DebugMenu>().isOpen = false;
    }
    const auto level = PvPGameController::Current();
    // The second argument switches the button off when there is no match, so level isn't null
    // where it is used. The buttons below that need the local fighter rely on the same.
    if (DebugButton("End the match", bool(level))) level->ForceEnd();
    const auto player = PvPPlayer::Local();
    if (DebugButton("Look as a bot", bool(player))) SetAISpawnRange();
    // The views stay until they are hidden, so the page offers either to hide them or to show
    // them, never both.
    if (AreSpawnViewsShown()) {
        if (DebugButton("Hide sights")) HideSpawnViews();
    } else {
        if (DebugButton("Show sights", bool(player))) ShowSights(player->GetSpawnPointNo());
        // Without a number the sights of all spawn points are shown, not just the fighter's own.
        if (DebugButton("Show all sights", bool(player))) ShowSights();
    }
    DebugRow();
    DebugLabel(DescribeRoom());
    DebugRow();
    // Only looks for a client; where there is none, the list is left out.
    if (const auto client = Find<PvPMultiplayerClient>()) DebugLabel(DescribePlayers(*client));
}

}
