// The windows that the popup manager can open. Each has its template: Prefabs/Popup/<name>.
#pragma once

#include "engine/core/Type.h"

namespace game {

// Lists the kinds of popup by name, so that a caller can ask the popup manager for one without
// knowing its template. The name is part of the template's path, so its spelling counts, odd ones
// included: a renamed kind needs its template renamed as well. Values run on from 0, with one gap
// before TemplatePopups.
enum class PopupType {
    Normal,
    Addon,
    MenuOptions,
    DailyRewards,
    Achievements,
    OptionGameplay,
    DailyHuntOffer,
    BuyWeapon,
    ChooseWeapon,
    FreeboxPanel,
    LootboxPanel,
    BoxClaimPanel,
    // Without the 13 this would be 12, a value that no kind has. All later kinds count on from
    // here, PlayerProfilePopup being 14, so one put in between shifts those behind it.
    TemplatePopups = 13,
    PlayerProfilePopup,
    GitfAdPopup,
    SurvivalMisssionFinishedOK,
    LevelUp,
    NotEnoughResource,
    UpgradeRecommended,
    DailyMissions,
    WrongWeaponTier,
    BuyBetterWeapon,
    SpecialPack,
    CurrencyPack,
    ItemPackPopup,
    AddonRemove,
    IngameOptions,
    AddonUse,
    AddonReplace,
    SurvivalStageInfo,
    SurvivalRewards,
    ExterminationRewards,
    AddonRewardPopup,
    RewardPopup,
    ExterminationLeaderboardRewards,
    SetLeaderboardName,
    SurvivalLeaderboardRewards,
    PlayfabAccount,
    ResetPassword,
    LoadingPopup,
    SyncAcountPopup,
    RaterPopup,
    TapToContinuePopup,
    LoginAccountPopup,
    PerksPopup,
    PerkRemovePopup,
    PerkReplacePopup,
    PvPLootboxPopup,
    PvPLoadingPopup,
    PvPLeaderboardRewards
};
// Repeats the kinds by hand in the same order: whatever is added or renamed above has to be
// changed here too.
ENUM_NAMES(PopupType, Normal, Addon, MenuOptions, DailyRewards, Achievements, OptionGameplay, DailyHuntOffer, BuyWeapon,
           ChooseWeapon, FreeboxPanel, LootboxPanel, BoxClaimPanel, TemplatePopups, PlayerProfilePopup, GitfAdPopup,
           SurvivalMisssionFinishedOK, LevelUp, NotEnoughResource, UpgradeRecommended, DailyMissions, WrongWeaponTier,
           BuyBetterWeapon, SpecialPack, CurrencyPack, ItemPackPopup, AddonRemove, IngameOptions, AddonUse,
           AddonReplace, SurvivalStageInfo, SurvivalRewards, ExterminationRewards, AddonRewardPopup, RewardPopup,
           ExterminationLeaderboardRewards, SetLeaderboardName, SurvivalLeaderboardRewards, PlayfabAccount,
           ResetPassword, LoadingPopup, SyncAcountPopup, RaterPopup, TapToContinuePopup, LoginAccountPopup, PerksPopup,
           PerkRemovePopup, PerkReplacePopup, PvPLootboxPopup, PvPLoadingPopup, PvPLeaderboardRewards)

}
