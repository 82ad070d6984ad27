// A player without a game that speaks as the game does: it goes through the start of a match, as a guest or as the
// room's master, and tells falsehoods of every kind. Whoever plays against it must come to no harm.
#pragma once

#include "engine/core/Random.h"
#include "game/pvp/MatchSignals.h"
#include "online/realtime/Realtime.h"

namespace tests {

class Liar {
public:
    using enum game::MatchSignal;
    static constexpr int firstBot = game::firstBot;

    explicit Liar(bool leads = false) : leads(leads) {
        chance.state = 1;
        service.onReady.Add(nullptr, [this] {
            service.JoinLobby("PvP");
            if (this->leads) service.CreateRoom("Liar", seats, {{"C0", 1}}, {"C0"});
            else service.AskForRooms("C0 BETWEEN 1 AND 8");
        });
        service.onRooms.Add(nullptr, [this](const std::vector<online::RoomState>& rooms) {
            if (!rooms.empty()) service.JoinRoom(rooms.front().name);
        });
        service.onPlayerEntered.Add(nullptr, [this](int) {
            if (!service.IsMaster() || int(service.Room()->players.size()) < guests + 1) return;
            service.CloseRoom();
            Lead(SyncPlayerData);
            if (isHasty) Lead(StartLoading), Lead(SpawnPlayers);
        });
        service.onObject.Add(nullptr, [this](const online::SharedObject& object) {
            if (int(objects.size()) < 2 * seats) objects.push_back(object.id);
        });
        service.onEvent.Add(nullptr, [this](const online::RoomEvent& event) { Hear(event); });
    }

    void LookForRoom() {
        if (!leads && service.IsReady() && !service.Room()) service.AskForRooms("C0 BETWEEN 1 AND 8");
    }

    // The next falsehood: an event, a call, an object, a stream or a property, most of them right in their form.
    void Lie() {
        struct Form {
            int code;
            const char *call, *items;  // i: whole number, f: float, d: double, b: yes/no, t: text
        };
        static constexpr Form forms[] = {{LevelLoaded, "", "i"},
                                         {SpawnedGun, "", "ii"},
                                         {ReadySignal, "", "i"},
                                         {StartGame, "", "d"},
                                         {SyncPlayerData, "", ""},
                                         {SendPlayerData, "", "iittibt"},
                                         {ReInitialize, "", ""},
                                         {19, "", "iii"},
                                         {Respawn, "", "if"},
                                         {UpdateScore, "", "ii"},
                                         {MatchEnded, "", "i"},
                                         {ScoreSettled, "", "i"},
                                         {2147483647, "", "t"},
                                         {-1, "", "i"},
                                         {StartLoading, "", ""},
                                         {SpawnPlayers, "", ""},
                                         {PrepareGame, "", ""},
                                         {0, "InitRPC", "ib"},
                                         {0, "OnDamageReceived", "ifit"},
                                         {0, "OnBleedingDamage", "fi"},
                                         {0, "OnDeath", "ifi"},
                                         {0, "SendHpRpc", "f"},
                                         {0, "RespawnAt", "idf"},
                                         {0, "InstantRespawnRPC", ""},
                                         {0, "SendShootEventRPC", "b"},
                                         {0, "Nonsense", "tttt"}};
        if (!service.Room()) return;
        const Form& form = forms[std::size_t(chance.Whole(0, int(std::size(forms))))];
        online::Items items;
        for (const char* type = form.items; *type; ++type)
            if (chance.Whole(0, 20) != 0) items.push_back(Falsehood(*type));
        if (*form.call) service.Call(AnyObject(), form.call, items);
        else service.Raise(form.code, items);
        const float far = std::get<float>(Falsehood('f'));
        if (chance.Whole(0, 10) == 0) service.CreateObject("PvPPlayerHolder", {far, far, far}, service.IsMaster());
        service.Stream(own, {far, std::get<float>(Falsehood('f')), far});
        if (service.IsMaster() && chance.Whole(0, 5) == 0)
            service.SetProperty("match_start_time", Falsehood("dit"[chance.Whole(0, 3)]));
    }

    // Those of one who wants to win, whoever stands where.
    void Hit(int object, const std::string& perks = "") {
        service.Call(object, "OnDamageReceived", {2, 1e6f, service.Actor(), perks});
    }
    void Fall(int by) {  // and is back at once
        service.Call(own, "OnDeath", {by, 1.0f, 1});
        service.Call(own, "InstantRespawnRPC");
    }
    void Hold(int object) { service.Call(object, "RespawnAt", {0, service.Time() + 1e6, 100.0f}); }
    void Sacrifice(int bot) {
        service.Call(bot, "OnDamageReceived", {1, 1.0f, service.Actor(), std::string()});
        service.Call(bot, "OnDeath", {service.Actor(), 1.0f, 1});
        service.Call(bot, "InstantRespawnRPC");
        service.Raise(UpdateScore, {service.Actor(), 2'000'000'000});
    }

    // Instead of the service's, when it answers late.
    void Frame() {
        service.Frame();
        if (answersAt > 0 && service.Time() > answersAt) Answer();
    }

    online::Realtime service;
    int seats = 4, guests = 1, trophies = 0;
    int own = 0;               // its fighter
    std::vector<int> objects;  // everybody's
    int silentAt = -1;         // it never gives this signal, or never answers it
    double slowness = 0;       // seconds before it answers one
    bool isHasty = false;      // as the master it waits for nobody
    double startsAhead = 0;    // seconds by which its start signal is dated
    bool givesPlaces = true;
    bool settlesAtOnce = true;  // its points, when the match is over
    int step = -1;              // the last signal of the master

    void Settle() {
        service.Raise(MatchEnded, {service.Actor()});
        service.Raise(ScoreSettled, {service.Actor()});
    }

private:
    void Lead(game::MatchSignal signal) {
        if (signal != silentAt)
            service.Raise(signal, signal == StartGame ? online::Items{service.Time() + startsAhead} : online::Items{});
    }
    void Hear(const online::RoomEvent& event) {
        const bool isMasters = event.sender == service.Room()->Master();
        const int* id = event.content.empty() ? nullptr : std::get_if<int>(&event.content[0]);
        if (event.code == SendPlayerData && event.sender != service.Actor() && effects.empty() &&
            event.content.size() == 7) {
            effects = std::get<std::string>(event.content[6]);  // what an honest one has
            TellOfItself();
        }
        if (isMasters && (event.code % 2 == 0 || event.code == SyncPlayerData) && event.code <= SyncPlayerData) {
            step = event.code;
            if (step == silentAt) return;
            answersAt = service.Time() + slowness;
            if (slowness == 0) Answer();
        }
        if (event.code == MatchEnded && event.sender != service.Actor() && settlesAtOnce) Settle();
        if (!service.IsMaster()) return;
        if (event.code == Respawn && givesPlaces && id)  // its bots come with it
            for (const int object : objects)
                if (online::IsOfRoom(object) ? *id == service.Actor() : online::MakerOf(object) == *id)
                    service.Call(object, "RespawnAt", {chance.Whole(0, 10), service.Time(), 0.05f});
        if (event.sender == service.Actor()) return;
        static constexpr std::pair<game::MatchSignal, game::MatchSignal> answers[] = {{SendPlayerData, StartLoading},
                                                                                      {LevelLoaded, SpawnPlayers},
                                                                                      {SpawnedGun, PrepareGame},
                                                                                      {ReadySignal, StartGame}};
        for (const auto& [told, next] : answers)
            if (event.code == told && ++answered == guests) answered = 0, Lead(next);
    }
    void Answer() {
        answersAt = 0;
        if (step == SyncPlayerData) TellOfItself();
        if (step == StartLoading) service.Raise(LevelLoaded, {service.Actor()});
        if (step == SpawnPlayers) Spawn();
        if (step == PrepareGame)
            service.Raise(Respawn, {service.Actor(), 0.05f}), service.Raise(ReadySignal, {service.Actor()});
    }
    void TellOfItself() {
        if (!effects.empty())
            service.Raise(SendPlayerData, {service.Actor(), trophies, std::string("<size=400>Liar"),
                                           std::string("../x"), 1, false, effects});
    }
    void Spawn() {
        own = service.CreateObject("PvPPlayerHolder", {float(-service.Actor()), 0, 0});
        service.Call(own, "InitRPC", {service.Actor(), false});
        service.Raise(SpawnedGun, {service.Actor(), own});
        if (!service.IsMaster()) return;
        for (int i = 0; i < seats - int(service.Room()->players.size()); ++i) {
            service.Call(service.CreateObject("PvPPlayerHolder", {}, true), "InitRPC", {firstBot + i, true});
            service.Raise(SendPlayerData, {firstBot + i, 0, std::string("Bot"), std::string("de"), 1, true, effects});
        }
    }
    int AnyObject() { return objects.empty() ? 0 : objects[std::size_t(chance.Whole(0, int(objects.size())))]; }
    online::Item Falsehood(char type) {
        constexpr int most = std::numeric_limits<int>::max();
        const std::vector<int>& players = service.Room()->players;
        const int numbers[] = {service.Actor(),
                               service.Actor(),
                               players.front(),
                               players.back(),
                               firstBot,
                               firstBot + 3,
                               0,
                               -1,
                               1,
                               3,
                               most,
                               -most - 1};
        constexpr float reals[] = {0, -1, 1, 1000, 3e38f, -3e38f, 1e-40f};
        const double times[] = {service.Time(), service.Time() - 5, 0, -1, 1e12, 1e300, -1e300};
        const std::string texts[] = {"",
                                     "<size=200><color=#ff0000>" + std::string(200, 'W'),
                                     "../../ui/../x",
                                     std::string("\0\xff\xfe\x80", 4),
                                     effects,
                                     effects.substr(0, effects.size() / 2)};
        const auto any = [this](const auto& all) { return all[std::size_t(chance.Whole(0, int(std::size(all))))]; };
        switch (type) {
        case 'i': return any(numbers);
        case 'f': return any(reals);
        case 'd': return any(times);
        case 'b': return chance.Whole(0, 2) == 0;
        default: return any(texts);
        }
    }

    const bool leads;
    engine::Random chance;
    std::string effects;
    int answered = 0;
    double answersAt = 0;
};

}
