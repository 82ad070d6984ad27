// Brings the game from launch to the first scene. Its object stands in the start scene, shows the first picture, and
// goes when the first scene can be played.
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/core/Settings.h"
#include "engine/draw/Screen.h"
#include "engine/program/Device.h"
#include "game/ads/AdManager.h"
#include "game/audiovisual/GameQuality.h"
#include "game/audiovisual/SoundManager.h"
#include "game/backend/ConnectionChecker.h"
#include "game/content/BasicMission.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/StringManager.h"
#include "game/economy/DailyManager.h"
#include "game/economy/EnergyManager.h"
#include "game/economy/ShopController.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/MenuHold.h"
#include "game/hunt/BaseLoader.h"
#include "game/modes/ExterminationEnergyManager.h"
#include "game/modes/RankedScores.h"
#include "game/pages/MenuActions.h"
#include "game/pages/Notifications.h"
#include "game/pages/account/SyncAccountsPopup.h"
#include "game/pages/camp/MenuCamp.h"
#include "game/pages/map/MapSelection.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlaytimeTimer.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/PvPLeague.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/AppStateEventDispatcher.h"
#include "game/services/GooglePlayManager.h"
#include "game/services/Leaderboards.h"
#include "game/services/PlayFabConnection.h"
#include "game/services/VantorRater.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/TutorialPlaces.h"

namespace game {

namespace {

void Warn(const StringData& title, const StringData& text, Callback<> onRead = {}) {
    constexpr int aboveLoadingScreens = 300;
    PopupFactory::InfoPopup(title, text, "button_continue", std::move(onRead));
    const Ref<Canvas> canvas = PopupManager::Instance()->GetTopPopup()->Owner().Get<Canvas>();
    canvas->order = aboveLoadingScreens;
    canvas->Changed();
}

// In the first quiet moment of the menu, or before the first hunt: nobody shall play on for nothing, or wonder where
// his progress is. Who leaves before he has read of a loss is told at the next start.
Sequence WarnOfLoss() {
    constexpr const char* lostKey = "LostFile";
    Settings& settings = global<Settings>();
    const auto isQuiet = [] {
        const bool waitsForHunt = bool(global<TutorialPlaces>().FindSeen("PreScreen"));
        return (waitsForHunt && !PopupManager::Instance()->HasAnyPopups()) || MenuActions::IsQuiet();
    };
    if (!settings.LostFile().empty()) settings.SetText(lostKey, settings.LostFile());
    if (const std::string file = settings.GetText(lostKey); !file.empty()) {
        co_await Until(isQuiet);
        Warn(StringManager::GetData("lost_title"), StringManager::GetData("lost_text", {file}),
             {nullptr, [] { global<Settings>().Remove(lostKey); }});
    }
    co_await Until([&] { return !settings.CanBeKept() && isQuiet(); });
    Warn(StringManager::GetData("not_saved_title"),
         StringManager::GetData("not_saved_text", {global<Device>().folder}));
}

class MainLoader : public Component {
protected:
    void Created() override;
    void Started() override { Start(Load()); }

private:
    Sequence Load();
    Sequence SignIn();
    Sequence LoadData();
    Sequence OpenStore();
    void RequireFiles(bool areThere) const;  // else it says so on the screen, and the start ends

    Ref<Group> picture;  // what is seen until the first scene stands
    Ref<Group> words;    // on it
    Ref<Label> problem;  // why it never will
    DESCRIBED(MainLoader)
};

void MainLoader::Created() {
    Owner().KeepAcrossLoads();
    global<Device>().maySleep = false;
    global<Device>().frameRate = 60;
    PlayerPrefsController::Init();
    GameQuality::Init();
    auto& settings = global<Settings>();
    settings.SetInt("iCloudReady", 1);
    settings.SetInt("iCloudEnabled", 2);
    settings.SetInt("boostsSessionUsed", 0);
    settings.SetInt("sessionStart", 1);
}

Sequence MainLoader::Load() {
    constexpr float fadeTime = 0.2f, unseen = 0.01f;
    std::optional<MenuHold> hold{std::in_place};  // keys don't reach what stands behind the picture
    AppStateEventDispatcher::Create();
    Global::Init();
    EscapeButtonHandler::Init();
    co_await SignIn();
    // The saved state comes before the content. What a new player owns is told by the tuning values alone.
    ModificatorsManager::TryLoadLocalConfig();
    PlayerPrefsController::LoadPrefsLate();
    SoundManager::Instance();  // music from here on

    AdManager::Init();
    TutorialManager::Init();  // who hasn't won his first hunt gets a new state here
    AnalyticsHelper::Init();
    Leaderboards::Init();
    CoroutineManager::LaunchCoroutine(RemoteConfigHelper::Init());  // its answer may come when this loader is gone
    TutorialController::Instance();
    VantorRater::Init();
    RankedScores::Init();
    PvPLeague::Init();
    SyncAccountsPopup::Init();
    co_await PlayFabConnection::Init();

    co_await LoadData();
    PlayFabConnection::FollowOthers();  // before he sees anything of the older progress
    Notifications::Init();
    Notifications::TryReportNotificatonStart();

    auto& menuOrdered = global<BaseLoader::Events>().onMenuOrdered;
    menuOrdered.Add(&MenuCamp::Prepare);
    menuOrdered.Add(&MapSelection::Prepare);
    const bool isNew = !TutorialManager::StepIsDone(TutorialStep::QTEWellDone);
    if (isNew) MissionLaunch::StartFirst();
    else MenuCamp::Prepare();
    const bool stands = isNew || MissionLaunch::StartWanted() || co_await global<Scenes>().Load("MenuCanvas");
    ++PlayerData::Prefs().sessionCnt;
    ++PlayerData::Prefs().sessionCntRater;
    RequireFiles(stands);
    co_await AdManager::FinishInit();
    hold.reset();  // an interstitial can be closed
    co_await AdManager::ShowEntryInterstitial();
    hold.emplace();
    co_await NextFrame();
    co_await Until([] { return global<Screen>().IsComplete(); });
    CoroutineManager::LaunchCoroutine(WarnOfLoss());
    for (const Ref<Group>& part : {words, picture}) {  // no word stands over what waits behind the picture
        while (part->alpha > unseen) {
            co_await NextFrame();
            part->SetAlpha(std::max(0.0f, part->alpha - FrameTime() / fadeTime));
        }
    }
    Owner().Destroy();
}

// Who refused it, or signed out, is not asked again at each start.
Sequence MainLoader::SignIn() {
    constexpr float longestWait = 3;
    if (!ConnectionChecker::IsInternet() || global<Settings>().GetInt("CanAutoLogGPS", 1) != 1) co_return;
    const Answer<bool> isIn = GooglePlayManager::SignIn();
    for (float waited = 0; !isIn.IsGiven() && waited < longestWait; waited += FrameTime()) co_await NextFrame();
}

Sequence MainLoader::LoadData() {
    co_await GameDataHolder::InitC();
    RequireFiles(global<GameDataHolder>().missions.Count() > 0);
    PlayerPrefsController::LoadGameData();
    global<EnergyManager>().Init();
    global<ExterminationEnergyManager>().Init();
    DailyManager::Init();
    PvPMultiplayerClient::Init();
    PlaytimeTimer::Instance();
    co_await OpenStore();
    GameTimers::Init();
    global<Global>().dataLoaded = true;
}

Sequence MainLoader::OpenStore() {
    constexpr float longestWait = 5;
    ShopController::Init();
    if (!ConnectionChecker::IsInternet()) {
        ShopController::LateInit();
        co_return;
    }
    for (float waited = 0; !ShopController::IsReady() && waited < longestWait; waited += FrameTime())
        co_await NextFrame();
    co_await NextFrame();  // who has a rifle from it needs no first hunt: it tells of that once it is open
}

void MainLoader::RequireFiles(bool areThere) const {
    if (areThere) return;
    problem->SetText(StringManager::Get("content_missing"));
    throw std::runtime_error("the game's files are incomplete");
}

DESCRIBE(MainLoader, Component) { FIELDS(picture, words, problem); }

}

}
