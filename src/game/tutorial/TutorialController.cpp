/*
 * Shows the present step of the first lesson that has data for it: clouds with text, a shade with
 * clear parts, and locks on buttons. Created reads the step files; Frame asks FindStep for the
 * data that counts now, calls Begin when it is another, and then brings clouds, shade, locks and
 * key focus up to date, since things come and go while a step stands. When FindStep finds nothing
 * or the step is hidden, Begin clears all of it. SetElementText gives a cloud its own text and
 * press until the next Begin.
 */
#include "game/tutorial/TutorialController.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/foundation/Global.h"
#include "game/foundation/MenuInput.h"
#include "game/foundation/TimeManager.h"
#include "game/menu/MenuControl.h"
#include "game/player/PlayerProgress.h"
#include "game/player/TierProgress.h"
#include "game/tutorial/TutorialBlend.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(TutText) { FIELDS(element, direction, along, gap, least, keys, textsID, destroyTime); }
DESCRIBE(TutStepData) { FIELDS(tutorialTexts, masks, antiMasks, buttonSystem, buttons, alpha, animTime); }
DESCRIBE(TutorialController, Component) { FIELDS(tutorialBlend, element); }

TutorialSteps ReadTutorialSteps(const std::string& tutorial) {
    const std::string name = "tutorial/" + tutorial;
    TutorialSteps steps;
    // A missing file gives empty steps. An error is logged and whatever was read by then is
    // returned; the strict reader's problems are raised only after ReadValue, so the game runs on
    // with those steps.
    try {
        const auto text = global<Assets>().ReadYaml(name);
        if (!text) return steps;
        Reader reader(Reader::Strict, Assets::FileOf(name));
        ReadValue(steps, *text, reader);
        reader.ThrowProblems();
    } catch (const std::exception& error) {
        global<Log>().Fault(error.what());
    }
    return steps;
}

namespace {

template<auto side> int StepOf() { return (global<TutorialManager>().*side).Number(); }

Ref<Popup> FindTopPopup() {
    const Ref<PopupManager> popups = PopupManager::Instance();
    return popups ? popups->GetTopPopup() : nullptr;
}

// A popup that only waits for a press hides nothing.
bool IsBehindPopup(const Rectangle& place) {
    const Ref<Popup> top = FindTopPopup();
    return top && top->type != PopupType::TapToContinuePopup && place.Owner().GetAbove<Popup>() != top;
}

// Where a step points: not behind a popup, unless told otherwise, and at a button only once that can be pressed.
Ref<Rectangle> FindPlace(std::string_view name, bool evenBehindPopup = false) {
    const Ref<Rectangle> place = global<TutorialPlaces>().FindSeen(name);
    if (!place || (!evenBehindPopup && IsBehindPopup(*place))) return nullptr;
    const Ref<UIButton> button = place->Owner().Get<UIButton>();
    if (!button) return place;
    const Ref<Popup> around = place->Owner().GetAbove<Popup>();
    // A button in the top popup counts as open even while InputEnabled is false; one elsewhere
    // needs it.
    const bool isOpen = (around && around == FindTopPopup()) || global<Global>().InputEnabled();
    return isOpen && button->isInteractive && button->IsEnabled() ? place : nullptr;
}

// Places that can't be found are left out and the rest keep their order, so the first one left
// gets the ring.
std::vector<Ref<Rectangle>> FindPlaces(const std::vector<TutorialElementID>& elements) {
    std::vector<Ref<Rectangle>> places;
    for (const TutorialElementID element : elements)
        if (const Ref<Rectangle> place = FindPlace(NameOf(element))) places.push_back(place);
    return places;
}

// The boss opens all the same, and the hunt can be tried again.
bool IsSecondHuntLost() {
    return TutorialManager::CurrentStep(TutorialStep::BossUnlocked) &&
           PlayerProgress::GetTierProgress(1).tierStoryMissionNo == 2;
}

// Something happens that the step's clouds would hide.
bool IsCoveredBy(Happened what) {
    const auto& lessons = global<TutorialManager>();
    switch (what) {
    case Happened::FightBegan: return true;
    case Happened::ScopeOpened:
        return lessons.step == TutorialStep::ShowIngameBossInfo ||
               (lessons.boostTutStep != BoostTutStep::ShowIndicator &&
                (lessons.survivalIngameStep == SurvivalIngameTutorialStep::ShowInfoCloud ||
                 lessons.exterminationIngameStep == ExterminationIngameTutorialStep::ShowInfoCloud));
    case Happened::ScopeClosed: return lessons.step == TutorialStep::InfraAimAtLung;
    case Happened::ResultShown: return lessons.step == TutorialStep::QTETapPhase;
    default: return false;
    }
}

// The line of a popup that asks for a press anywhere.
Ref<Rectangle> FindPressLine() {
    const Ref<Popup> top = FindTopPopup();
    return top && top->type == PopupType::TapToContinuePopup ? top->Owner().FindChild("Safe/Hint")->Get<Rectangle>()
                                                             : nullptr;
}

}

void TutorialController::Created() {
    using T = TutorialManager;
    // The order is the rank: FindStep takes the first lesson that has data for its step. HuntLost
    // gives 1 or 0 in place of a step and stands before Main, so that it can take over at
    // BossUnlocked. Main must stay last, as FindStep knows it by tutorials.back().
    constexpr std::pair<const char*, int (*)()> files[] = {
        {"Achievements", &StepOf<&T::achievementTutStep>},
        {"DailyQuests", &StepOf<&T::dailyQuestTutStep>},
        {"SurvivalMenu", &StepOf<&T::survivalMenuStep>},
        {"PowerRecharger", &StepOf<&T::powerRechargerTutorialStep>},
        {"Boost", &StepOf<&T::boostTutStep>},
        {"SurvivalIngame", &StepOf<&T::survivalIngameStep>},
        {"ExterminationMenu", &StepOf<&T::exterminationMenuStep>},
        {"ExterminationIngame", &StepOf<&T::exterminationIngameStep>},
        {"Energy", &StepOf<&T::energyTutStep>},
        {"DailyHunt", &StepOf<&T::dailyHuntStep>},
        {"LevelUp", &StepOf<&T::levelUpTutStep>},
        {"MapUnlocked", &StepOf<&T::mapUnlockedStep>},
        {"HuntLost", [] { return int(IsSecondHuntLost()); }},
        {"Main", [] { return global<TutorialManager>().step.Number(); }},
    };
    for (const auto& [file, presentStep] : files) tutorials.push_back({ReadTutorialSteps(file), presentStep});
    // The given element is the first cloud and also the pattern from which Begin copies more.
    clouds.push_back({.element = element});
    element->Owner().SetActive(false);
    orderInFront = Owner().Get<Canvas>()->order;
    // The blend starts out as on, so this empty call is what fades it to nothing.
    tutorialBlend->Show({});
    global<Lesson::Events>().told.Add([](Happened what) {
        if (IsCoveredBy(what)) DisableActiveTutorialElements();
    });
    // If the same step is raised again, FindStep's pointer is as before; the flag makes Frame
    // begin it again all the same, and a hidden step comes back.
    global<TutorialManager>().step.changed.Add(this, [this](TutorialStep) {
        hidden = nullptr;
        beginsAnew = true;
    });
    global<LangChangeHandler>().onRefresh.Add(this, &TutorialController::WriteClouds);
}

// Hides the present data until FindStep returns something else or the first-run step is raised;
// the next Frame does the clearing.
void TutorialController::DisableActiveTutorialElements() {
    if (const Ref<TutorialController> controller = Instance()) controller->hidden = controller->FindStep();
}

void TutorialController::SetElementText(int number, std::function<std::string()> write, Callback<> clickAction) {
    const Ref<TutorialController> controller = Instance();
    if (!controller || number < 0) return;
    // Begin resets texts and listeners, so it has to run before they are set here; otherwise the
    // next Frame could wipe them out. This call also finds the thing that the cloud points at.
    controller->Frame();  // the step may have begun just now
    if (!controller->shown || std::size_t(number) >= controller->shown->tutorialTexts.size()) return;
    Cloud& cloud = controller->clouds[std::size_t(number)];
    cloud.write = std::move(write);
    controller->WriteClouds();
    if (!clickAction) return;
    const TutorialElement& element = *cloud.element;
    element.button->RemoveAllListeners();
    element.button->AddListener(std::move(clickAction));
    element.button->face->takesTouches = true;
    const Ref<Selectable> neighbour = element.thing ? element.thing->Owner().Get<Selectable>() : nullptr;
    if (!neighbour) return;
    neighbour->left = element.button;  // keys and pad wouldn't cross from canvas to canvas
    element.button->right = neighbour;
}

void TutorialController::Frame() {
    const TutStepData* step = FindStep();
    if (step != hidden) hidden = nullptr;
    if (hidden) step = nullptr;
    if (step != shown || beginsAnew) Begin(step);
    Focus& focus = global<Focus>();
    focus.isFramed = true;
    if (!shown) return;
    ShowClouds();
    std::vector<Ref<Rectangle>> light = FindPlaces(shown->masks);
    if (const Ref<Rectangle> line = light.empty() ? nullptr : FindPressLine()) light.push_back(line);
    const bool isShaded = !isMain || !FindTopPopup();  // the main tutorial leaves popups as light as they are
    tutorialBlend->Show(light, isShaded ? dimming : -1, shown->animTime, FindPlaces(shown->antiMasks));
    // The focus has no frame of its own where the ring already stands round the selected thing.
    focus.isFramed = light.empty() || !focus.selected || !(focus.selected->Owner().Get<Rectangle>() == light.front());
    LockButtons();
}

// Also sets isMain and staysBehindPopups, which Frame and ShowClouds read, so both belong to the
// data found last; when nothing is found they keep their old values.
const TutStepData* TutorialController::FindStep() {
    for (const Tutorial& tutorial : tutorials) {
        const int step = tutorial.presentStep();
        const TutStepData* found = tutorial.steps.Find(step);
        if (!found) continue;
        isMain = &tutorial == &tutorials.back();
        staysBehindPopups =
            isMain && (step == int(TutorialStep::GoToStageMenu) || step == int(TutorialStep::PlayMainContract) ||
                       step == int(TutorialStep::UseMod));
        return found;
    }
    return nullptr;
}

void TutorialController::Begin(const TutStepData* step) {
    shown = step;
    beginsAnew = false;
    ledFor = 0;
    for (const Cloud& cloud : clouds) cloud.element->Owner().SetActive(false);
    // Without a step all is undone: shade, locks and back key. ShowLocks runs only if the lock was
    // on, as it goes through all buttons.
    if (!step) {
        tutorialBlend->Show({});
        if (std::exchange(global<TutorialLock>().isOn, false)) ShowLocks();
        HoldBackKey(false);
        return;
    }
    tutorialBlend->BeginAnew();
    // With a negative alpha the step keeps the darkness of the one before.
    if (step->alpha >= 0) dimming = step->alpha;
    while (clouds.size() < step->tutorialTexts.size()) clouds.push_back({.element = Copy(element, Owner())});
    for (std::size_t i = 0; i < step->tutorialTexts.size(); ++i) {
        const TutText& text = step->tutorialTexts[i];
        TutorialElement& cloud = *clouds[i].element;
        // No limit is kept as -1, since 0 means that the time has run out: ShowClouds then stops
        // looking for the cloud's thing.
        clouds[i].timeLeft = text.destroyTime > 0 ? text.destroyTime : -1;
        cloud.direction = text.direction;
        cloud.along = text.along;
        cloud.gap = text.gap;
        cloud.least = text.least;
        cloud.keys = text.keys;
        cloud.button->RemoveAllListeners();
        cloud.button->face->takesTouches = false;
        // The reference stays good because the steps live in `tutorials`, which is filled in
        // Created. Keeping the ids and not the finished text lets WriteClouds write it again after
        // a change of language.
        clouds[i].write = [&text] {
            std::string lines;
            for (const std::string& id : text.textsID) lines += (lines.empty() ? "" : "\n") + StringManager::Get(id);
            return lines;
        };
    }
    WriteClouds();
}

void TutorialController::WriteClouds() {
    for (const Cloud& cloud : clouds)
        if (cloud.write) cloud.element->label->RefreshText(cloud.write());
}

// A thing that only flashes by while its screen opens gets no cloud.
void TutorialController::ShowClouds() {
    constexpr float steady = 0.1f;
    bool isBehindPopup = false;
    for (std::size_t i = 0; i < shown->tutorialTexts.size(); ++i) {
        Cloud& cloud = clouds[i];
        const std::string name = NameOf(shown->tutorialTexts[i].element);
        cloud.element->thing = cloud.timeLeft == 0 ? nullptr : FindPlace(name, staysBehindPopups);
        isBehindPopup |= cloud.element->thing && IsBehindPopup(*cloud.element->thing);
        // Starts again from 0 when the thing is gone for a frame: at 0.03 seconds a frame, the
        // cloud comes up in the fourth frame in a row.
        cloud.seenFor = cloud.element->thing ? cloud.seenFor + FrameTime() : 0;
        const bool isShown = cloud.seenFor > steady;
        const bool isNew = isShown && !cloud.element->Owner().IsActive();
        cloud.element->Owner().SetActive(isShown);
        if (isNew) cloud.element->Follow();
        // The time runs only while the cloud is shown, and by the Enemy timeline, not by
        // FrameTime. The max ends it at exactly 0, which the test above looks for.
        if (isShown && cloud.timeLeft > 0)
            cloud.timeLeft = std::max(0.f, cloud.timeLeft - TimeManager::GetDeltaTime(Timelines::Enemy));
    }
    const Ref<Canvas> canvas = Owner().Get<Canvas>();
    // One thing behind a popup is enough to move the whole canvas, with all its clouds, to the
    // other order; otherwise it returns to the order it had in Created.
    const int order = isBehindPopup ? PopupManager::TOP_BAR_LAYER_UNDER : orderInFront;
    if (std::exchange(canvas->order, order) != order) canvas->Changed();
}

// A step that leaves only some buttons free locks the others once one of the free ones can be pressed: nobody is locked
// in. Whoever has an account, reads another language or wants to leave gets there at any time.
void TutorialController::LockButtons() {
    TutorialLock& lock = global<TutorialLock>();
    // Copied first, since the shared lock is written in place; ShowLocks is called only when
    // something differs.
    const TutorialLock before = lock;
    const bool locksOthers = shown->buttonSystem == TutorialLock::Enable;
    Ref<Rectangle> free;
    for (const std::string& button : shown->buttons)  // the way back is everywhere
        if (locksOthers && !free && (button != "BackButton" || shown->buttons.size() == 1)) free = FindPlace(button);
    // An Enable lock waits for a free button; another kind is on at once. BackButton counts as
    // free here only when it is the only one named.
    lock.isOn = free || !locksOthers;
    lock.kind = shown->buttonSystem;
    lock.buttons = shown->buttons;
    if (locksOthers) {
        lock.buttons.insert(lock.buttons.end(), {"Cloud", "Profile", "MenuOptions"});
        const Ref<MenuControl> menu = MenuControl::Instance();
        if (menu && menu->GetCurrentPaneType() == PaneType::Main) lock.buttons.push_back("BackButton");
    }
    if (lock.isOn != before.isOn || lock.kind != before.kind || lock.buttons != before.buttons) ShowLocks();
    HoldBackKey(lock.Holds("BackButton"));
    LeadKeys(free ? free : FindPointedAt(), bool(free));
}

void TutorialController::ShowLocks() {
    for (const Ref<UIButton>& button : FindAll<UIButton>()) button->ShowLock();
}

// The thing that a menu's step lights up without leading to a button.
Ref<Rectangle> TutorialController::FindPointedAt() const {
    const bool isInMenu = shown->buttons.empty() && !shown->masks.empty() && MenuControl::Instance() && !FindTopPopup();
    return isInMenu ? FindPlace(NameOf(shown->masks.front())) : nullptr;
}

// Keys and pad are led to this place, whatever the screen itself selects as it opens.
void TutorialController::LeadKeys(const Ref<Rectangle>& place, bool isLocked) {
    constexpr float opening = 0.5f;
    Focus& focus = global<Focus>();
    // For the first 0.5 seconds in which the place is there, its button is selected in every
    // frame. After that the player may move on, and it is selected again only under a lock, when
    // the selection is gone or can't be pressed. A missing place sets the time back to 0, and so
    // does Begin.
    ledFor = place ? ledFor + FrameTime() : 0;
    const Ref<UIButton> button = place ? place->Owner().Get<UIButton>() : nullptr;
    if (!button) return;
    const bool isLost = isLocked && (!focus.selected || !focus.selected->IsInteractive());
    if (ledFor < opening || isLost) focus.Select(button);
}

// A popup that was pressed away has released the back key: it is held anew only when the step's own wish changes.
void TutorialController::HoldBackKey(bool isWanted) {
    if (std::exchange(holdsBackKey, isWanted) != isWanted) global<MenuInput>().EscapeSupressedByTutorial = isWanted;
}

}
