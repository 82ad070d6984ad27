"""Tuning values and the small settings beside the tables."""
import json

import goods as G
import model as M
from make_rifles import RIFLES
from tables import nice, put, table

PLATFORM = "and"

TUNING = {
    "ContentVersion": 1,
    # start
    "TutorialGunID": 2, "StartGoldAmount": M.START_GOLD, "StartPremiumAmount": M.START_DIAMONDS,
    "MaximumEnergy": M.ENERGY, "EnergyRefillTime": M.ENERGY_SECONDS,
    "MaximumExterminationEnergy": M.HORDE_ENERGY, "ExterminationEnergyRefillTime": M.HORDE_SECONDS,
    # prices
    "skip_wait_cost": M.SKIP_EXPONENT, "AdditionalCostPerDino": 1, "RemainingDiamondsAfterIAP": 50,
    "SliderDiamonds": G.VIDEO_DIAMONDS, "DiamondGoldMult": 1000,
    # boosts
    "CrystalBulletModDmg": 1.6, "StunTime": 6, "StunTimeBoss": 3, "SpeedBoostTime": 4,
    "minDinoStopTime": 4, "maxDinoStopTime": 10,
    # aim
    "CrosshairMaxStabilityMinSize": 0.15, "CrosshairMaxStabilityMaxSize": 0.6,
    "CrosshairMinStabilityMinSize": 0.4, "CrosshairMinStabilityMaxSize": 1.2,
    "CrosshairEnlargeSpeed": 2.5, "CrosshairShrinkSpeed": 0.9, "StabilityRangeMin": 30, "StabilityRangeMax": 100,
    "swayAmount": 100, "minGunSwaySpeed": 0.35, "maxGunSwaySpeed": 0.6, "XToYMultiplier": 0.9,
    "MinGamepadSensitivity": 50, "MaxGamepadSensitivity": 100, "PlayerMoveSpeed": 4, "zoomGestureTime": 0.3,
    # close fight
    "QTEPart1Angle": 0.4, "QTEPart1ClickForce": 0.055, "QTEPart1DropSpeed": 0.28, "QTEPart1MaxProgress": 1,
    "QtePart1Damp": 0.1, "QTEWinsCount": 4, "QTEPart1AngleWinInRow": 0.95, "QTEPart1DropSpeedWinInRow": 1.05,
    "QTEFailsCount": 2, "QTEPart1AngleFailInRow": 1.25, "QTEPart1DropSpeedFailInRow": 0.8,
    "QTEPenalty": 0.06, "QTEMaxPenalties": 8,  # who only waits for close fights soon loses one
    "QTEDaysInactive": 7, "QTEDaysInactiveAngle": -0.15, "QTEDaysInactiveDropSpeed": -0.2,
    "QteLastRequiredDinoMod": 0.05, "QteOrganModNoReq": 0, "QteOrganModHead": 0, "QteOrganModBrain": 0,
    "QteOrganModHeart": 0, "QteOrganModLung": 0,
    # arena
    "pvp_crit_multiplier": 1.5, "hemmorage_tick_period": 2, "perk_instant_reload_delay": 0.3,
    "perk_ai_instant_reload_delay": 0.8, "combat_log_duration": 6, "perk_proc_info_duration": 6,
}

# Accounts at outside services stay empty until there are any; so do kinds of advertisements that shall never come.
PLUGINS = {
    "ads_admob_fs_app_id": "", "ads_admob_fs_entry": "entry", "ads_admob_fs_ingame": "ingame",
    "ads_admob_fs_video": "video",
    "apprater_config_id": "built-in", "apprater_config_url": "", "apprater_enabled": "true",
    "apprater_trigger": "show_apprater_1", "apprater_link": "", "apprater_mail": "", "apprater_kind": "0",
    "apprater_not_now_never_show": "3", "apprater_reward_soft": "0", "apprater_reward_hard": "0",
    "apprater_cond_gamesession": "3", "apprater_cond_game_counter": "3", "apprater_cond_minimum_game_balance": "2",
    "apprater_cond_minimum_win_in_row": "2", "privacy_policy_url": "",
    # By what name the service for games knows these bounties. The others are the game's own.
    **{"achievement_" + bounty: bounty for bounty in (
        "kill_brain", "kill_heart", "kill_lung", "kill_head",
        "use_power_recharger", "use_time_warp", "use_crystal_bullet",
        "complete_map_1", "complete_map_2", "complete_map_3", "complete_map_4", "complete_map_5")},
}

# Interstitials are off. With "trigger_ingame" among the last showTriggers one comes after every fourth hunt, from the
# third session on.
ADS = {
    "id": "built-in", "remoteConfigUrl": "", "maxAdContentRating": "T",
    "appVersionNoAds": [], "remoteTimeout": 5, "snrTimeout": 5,
    "countryGroups": [{
        "countries": ["all"],
        "subconfigs": [{
            "requiredCounters": [{"counterName": "session", "condition": "<", "value": 3}],
            "entryEnabled": False, "showTriggers": [], "counters": [],
        }],
        "defaultConfig": {
            "entryEnabled": False, "showTriggers": [],
            "counters": [{
                "name": "plays", "triggers": ["counter_gameplay"], "firstCounter": 4, "counter": 4,
                "resetOnShow": True, "decrementedByRewardedVideo": True,
            }],
        },
    }],
}


def make():
    rows = [{"key": key, "val": value} for key, value in TUNING.items()]
    for tier in range(6):
        gold = nice(G.VIDEO_GOLD_HUNTS * M.hunt(max(1, tier)))
        rows += [{"key": f"{key}_Tier{tier}", "val": gold} for key in ("SliderGold", "ShareReward")]
    # Steps of zoom for 40 pixels of the dial's wheels.
    rows += [{"key": f"Gun_Zoom_Speed_{rifle.id}", "val": 1} for rifle in sorted(RIFLES, key=lambda r: r.id)]
    # What a hit does: factor on the damage, and gold.
    for kind, organs in (("All", M.ORGANS), ("Zombie", M.HUSK)):
        rows += [{"key": f"SM_{kind}{organ}", "val": 1, "val2": factor, "val3": gold}
                 for organ, (factor, gold) in organs.items()]
    rows.append({"key": "SM_BossDesiredShot", "val": 1, "val2": M.BOSS_ORGAN, "val3": 0})
    rows.append({"key": "SM_BossOtherShot", "val": 1, "val2": M.BOSS_OTHER, "val3": -1})
    table("modificators-" + PLATFORM, rows)

    put("modificators-current", PLATFORM)
    put("project-plugin-params-current", PLATFORM)
    put("project-plugin-params-config-" + PLATFORM, json.dumps({"parameters": PLUGINS}, indent=2))
    put("AdConfig", json.dumps(ADS, indent=2))
    # An inch's stroke turns the view by 0.08 degrees times the value; on large screens strokes are longer.
    table("sensitivities", [{"diagonal": d, "MinSensitivity": round(80 * (6 / d) ** 0.5),
                             "MaxSensitivity": round(1500 * (6 / d) ** 0.5)}
                            for d in (4.0, 5.0, 6.0, 7.0, 8.5, 10.0, 13.0, 24.0)],
          "Bounds of the aim's speed by the size of the screen in inches")
