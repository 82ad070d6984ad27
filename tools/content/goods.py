"""Everything that is bought, won, worn or opened. Item ids are those of the game."""
from collections import namedtuple

DIAMOND, XP, GOLD, RECHARGER, CRYSTAL, ENERGY, HORDE = 1, 2, 3, 4, 6, 7, 8
BLUEPRINT, RARE_BOX, EPIC_BOX, LEGEND_BOX, WARP, BADGE, UNCOMMON_BOX, TAG = 9, 12, 13, 14, 15, 16, 19, 25

# ---------------------------------------------------------------- shop
# Packs in their order: amount, price in diamonds (d), gold (g) or dollars, label. The last row of gold and diamonds is
# the video.
# A pack for dollars holds more than the diamonds for that money would buy.
GOLD_PACKS = [
    (2600, "20 d", 0), (8400, "60 d", 0), (66000, "4.99 $", 1),
    (210000, "14.99 $", 0), (560000, "34.99 $", 2), (1300000, "79.99 $", 0),
]
GOLD_OF_DIAMOND = 140  # that the best of them gives for one: what has two prices costs no more diamonds than that
DIAMOND_PACKS = [
    (80, "0.99 $", 0), (450, "4.99 $", 1), (950, "9.99 $", 0),
    (2000, "19.99 $", 0), (5500, "49.99 $", 2), (12000, "99.99 $", 0),
]
TAG_PACKS = [
    (120, "4000 g", 0), (450, "14000 g", 0), (2300, "4.99 $", 1),
    (7400, "14.99 $", 0), (19500, "34.99 $", 2), (46500, "79.99 $", 0),
]
VIDEO_GOLD_HUNTS, VIDEO_DIAMONDS, VIDEO_ENERGY = 0.5, 5, 2
ENERGY_PRICE, HORDE_PRICE = 12, 15
BOOSTS = [(1, RECHARGER, 4), (3, CRYSTAL, 6), (31, WARP, 8)]  # row id (also picks picture and texts), item, diamonds

# ---------------------------------------------------------------- crates
Chest = namedtuple("Chest", "name diamonds hunts blueprints luck addons perks addon_weights perk_weights")
# Text, price, gold in hunts of tier 2, blueprints, chance in percent of diamonds (a tenth to a quarter of the price),
# number of addons and perks, weights of addons from common to legendary, and of perks from level 1 to 5.
CHESTS = [
    Chest("lootbox_uncommon_name", 45, 0.6, (5, 8), 20, 1, 1, [50, 38, 10, 2, 0], [60, 30, 10, 0, 0]),
    Chest("lootbox_rare_name", 110, 1.2, (9, 14), 30, 2, 2, [20, 45, 27, 7, 1], [35, 35, 20, 8, 2]),
    Chest("lootbox_epic_name", 260, 3.0, (20, 30), 40, 3, 3, [0, 30, 43, 22, 5], [15, 30, 30, 18, 7]),
    Chest("lootbox_legendary_name", 560, 6.5, (42, 60), 50, 4, 4, [0, 0, 40, 42, 18], [0, 15, 35, 30, 20]),
]
# what the arena gives: kind, picture, weight, hours, share of the chest of the same place. It holds what opening it at
# once costs, the root of its seconds.
ARENA_CRATES = [
    ("silver", 0, 60, 1, 1.36), ("gold", 1, 27, 2, 0.8), ("platinum", 2, 10, 4, 0.6), ("diamond", 3, 3, 8, 0.68),
]
VIDEO_TIME_CUT = 30
FREE_BOX_SECONDS = 3600
FREE_BOX = [  # a tier: gold in hunts, blueprints, diamonds (30 %)
    (0.15, (1, 3), (1, 3)), (0.15, (2, 3), (1, 4)), (0.15, (2, 4), (2, 4)), (0.15, (3, 4), (2, 5)),
    (0.15, (3, 5), (3, 6)),
]

# ---------------------------------------------------------------- offers
GUN_OFFERS = [  # rifle, dollars, tier, diamonds, gold in hunts
    (6, 1.99, 1, 150, 8), (9, 2.99, 2, 250, 10), (15, 4.99, 3, 450, 14),
    (12, 6.99, 4, 600, 16), (1, 9.99, 5, 800, 18),
    (3, 0.99, 1, 60, 4), (5, 1.99, 2, 80, 4), (8, 1.99, 3, 110, 5),
    (11, 2.99, 4, 150, 6), (14, 2.99, 5, 180, 6),
]
MONEY_OFFERS = [  # dollars, bosses beaten, diamonds, gold
    (1.99, 0, 200, 15000), (4.99, 6, 500, 40000), (9.99, 14, 1000, 85000), (19.99, 22, 2200, 190000),
]
ITEM_OFFERS = [  # dollars, tier, three items
    (0.99, 1, [(CRYSTAL, 10), (RECHARGER, 10), (BLUEPRINT, 20)]),
    (1.99, 2, [(CRYSTAL, 20), (WARP, 12), (BLUEPRINT, 35)]), (2.99, 3, [(RARE_BOX, 2), (WARP, 15), (BLUEPRINT, 40)]),
    (3.99, 4, [(EPIC_BOX, 1), (CRYSTAL, 25), (BLUEPRINT, 60)]),
    (5.99, 5, [(LEGEND_BOX, 1), (WARP, 20), (BLUEPRINT, 80)]),
]
# What things are worth in diamonds, and a diamond and a gold piece in dollars. The offers tell their true advantage.
WORTH = {DIAMOND: 1, BLUEPRINT: 2.5}
WORTH |= {item: diamonds for _, item, diamonds in BOOSTS}
WORTH |= {box: chest.diamonds for box, chest in zip((UNCOMMON_BOX, RARE_BOX, EPIC_BOX, LEGEND_BOX), CHESTS)}
DIAMOND_DOLLARS, GOLD_DOLLARS = 4.99 / 450, 4.99 / 66000

# ---------------------------------------------------------------- clothes
# Seven parts of the body (model name, weight), five pieces each, from the free one to the best.
PARTS = [
    ("face", 0.6), ("helmet", 1.1), ("mask", 0.9), ("backpack", 0.9), ("jacket", 1.4), ("trousers", 1.1),
    ("boots", 1.0),
]
RATINGS = [105, 140, 185, 235, 290]           # times the part's factor
PRICES = [(0, None), (400, 85), (1100, 220), (2600, 480), (5500, 950)]  # tags, diamonds
RANKS = [0, 0, 3, 6, 10]
ROUTES = [  # rating gained at level 15, tags for level 1 and what each level adds, minutes at level 15
    (80, 20, 14, 90), (120, 40, 28, 180), (170, 70, 50, 300),
]
CAMOUFLAGE = [  # kind (1 damage, 2 fire rate), percent, hours, rank, item, price
    (1, 3, 24, 0, TAG, 60), (2, 4, 24, 0, TAG, 60), (1, 5, 24, 3, TAG, 120), (2, 7, 24, 4, TAG, 120),
    (1, 7, 48, 6, TAG, 260), (2, 10, 48, 7, TAG, 260), (1, 10, 72, 0, DIAMOND, 60), (2, 14, 72, 0, DIAMOND, 60),
]
DECALS = [  # kind (1 rating, 2 respawn time), percent, hours, rank, item, price
    (1, 3, 24, 0, TAG, 60), (2, 5, 24, 0, TAG, 60), (1, 5, 24, 3, TAG, 120), (2, 9, 24, 4, TAG, 120),
    (1, 8, 48, 6, TAG, 260), (2, 13, 48, 7, TAG, 260), (1, 12, 72, 0, DIAMOND, 60), (2, 18, 72, 0, DIAMOND, 60),
]

# ---------------------------------------------------------------- perks
# In the order of their types: (level 1, level 15) of: passive %, chance %, effect %, seconds
PERKS = [
    ((2, 30), None, None, None),  # survival points
    ((2, 30), None, None, None),  # extermination badges
    ((1, 15), None, None, None),  # gold
    ((3, 45), None, None, None),  # arena respawn
    ((3, 45), None, None, None),  # close fight
    (None, (3, 24), None, None),  # fast reload
    (None, (4, 25), (20, 48), (2, 5)),  # freezing shot
    (None, (10, 52), (50, 50), None),  # head hunter
    (None, (2, 16), None, None),  # multi-shot
    (None, (5, 33), (20, 48), None),  # tough skin
    (None, (5, 26), (60, 102), (6, 6)),  # bleeding; its effect is health, not percent
    (None, (3, 24), None, None),  # critical hit
]
PERK_SLOTS = [0, 800, 1000, 1200, 1500, 2200]
CARD_MINUTES = [60, 120, 240, 480, 1440]      # cards that run out, by level

# ---------------------------------------------------------------- goals
# Rewards of the player's levels, over and over; gold in hunts, other amounts grow with the level.
LEVEL_REWARDS = [
    (GOLD, 0.5), (BLUEPRINT, 3), (GOLD, 0.5), (CRYSTAL, 3), (DIAMOND, 10),
    (GOLD, 0.6), (RECHARGER, 3), (BLUEPRINT, 4), (WARP, 2), (UNCOMMON_BOX, 1),
]
# key (also picks the text), steps, reward item, amounts
BOUNTIES = [
    ("kill_head", [10, 50, 200, 600, 1500], DIAMOND, [5, 10, 15, 20, 30]),
    ("kill_brain", [5, 25, 100, 300, 800], DIAMOND, [5, 10, 15, 20, 30]),
    ("kill_heart", [10, 50, 200, 600, 1500], DIAMOND, [5, 10, 15, 20, 30]),
    ("kill_lung", [10, 50, 200, 600, 1500], DIAMOND, [5, 10, 15, 20, 30]),
    ("kill_enemy_hunt", [15, 75, 300, 900, 2000], GOLD, [500, 1000, 2000, 4000, 8000]),
    ("kill_enemy_prey", [15, 75, 300, 900, 2000], GOLD, [500, 1000, 2000, 4000, 8000]),
    ("kill_enemy_zombie", [5, 30, 120, 400, 1000], GOLD, [500, 1000, 2000, 4000, 8000]),
    ("use_power_recharger", [1, 10, 30, 80], RECHARGER, [2, 3, 5, 10]),
    ("use_crystal_bullet", [1, 10, 30, 80], CRYSTAL, [2, 3, 5, 10]),
    ("use_time_warp", [1, 10, 30, 80], WARP, [2, 3, 5, 10]),
    ("complete_map_1", [10, 20, 36], DIAMOND, [10, 15, 25]),
    ("complete_map_2", [10, 20, 36], DIAMOND, [10, 15, 25]),
    ("complete_map_3", [10, 20, 36], DIAMOND, [10, 15, 25]),
    ("complete_map_4", [10, 20, 36], DIAMOND, [10, 15, 25]),
    ("complete_map_5", [10, 20, 36], DIAMOND, [10, 15, 25]),
    ("play_row", [3, 7, 14, 28], DIAMOND, [10, 15, 20, 30]),
    ("equip_mod", [1, 5, 15, 40], BLUEPRINT, [5, 10, 15, 25]),
    ("upgrade_sniper_rifles", [1, 3, 6, 10], DIAMOND, [50, 80, 120, 200]),
    ("open_freebox", [3, 20, 60, 150], BLUEPRINT, [5, 10, 20, 40]),
]
# id (DailyMissionData.h names them; it also picks the text), amount, reward item, reward by tier (hunts when gold)
DAILY_MISSIONS = [
    (1, 4, DIAMOND, [5, 5, 5, 5, 5]),
    (2, 20, GOLD, 0.3),
    (3, 4, CRYSTAL, [1, 1, 2, 2, 2]),
    (4, 1, BLUEPRINT, [3, 3, 4, 4, 5]),
    (5, 1, GOLD, 0.6),
    (6, 1, RECHARGER, [1, 1, 1, 2, 2]),
]
DAILY_HUNT_DIAMONDS = 8
DAILY_REWARDS = [  # four weeks
    (GOLD, 800), (CRYSTAL, 2), (GOLD, 2000), (BLUEPRINT, 5), (RECHARGER, 3), (GOLD, 2400), (DIAMOND, 20),
    (GOLD, 2600), (WARP, 2), (BLUEPRINT, 6), (GOLD, 2800), (CRYSTAL, 3), (TAG, 100), (DIAMOND, 30),
    (GOLD, 3000), (RECHARGER, 4), (BLUEPRINT, 8), (GOLD, 3400), (WARP, 3), (TAG, 150), (DIAMOND, 45),
    (GOLD, 3800), (CRYSTAL, 5), (BLUEPRINT, 10), (GOLD, 4200), (TAG, 250), (UNCOMMON_BOX, 1), (RARE_BOX, 1),
]
# badge levels of a week: badges that a level takes at first and what each adds; gold for each badge, so that a run
# pays as much as a hunt, and things that take turns
BADGE_LEVELS, BADGE_FIRST, BADGE_RISE = 30, 40, 15
BADGE_GOLD = 34
BADGE_REWARDS = [(BLUEPRINT, 2, 0.25), (DIAMOND, 3, 0.5), (CRYSTAL, 1, 0.1), (WARP, 1, 0.1)]

# ---------------------------------------------------------------- arena bots: six kinds, from cousin to menace
BOTS = [  # rifle, part level, rating, seconds (shot, scan turn, aim, pause), field of view, perks, perk levels
    # The first kind aims for long, so that a newcomer can look round, and wins a little less often than he.
    (2, 0, (600, 700), (9.0, 0.9, 9.0, 0.6), 18, 1, (1, 2)), (3, 2, (700, 950), (9.8, 0.9, 3.4, 0.6), 18, 1, (1, 3)),
    (4, 3, (950, 1300), (9.2, 0.9, 3.4, 0.6), 18, 2, (2, 5)), (7, 4, (1300, 1700), (9.2, 0.9, 3.4, 0.6), 18, 2, (3, 7)),
    (10, 5, (1700, 2200), (9.2, 0.9, 3.4, 0.6), 18, 3, (5, 10)),
    (13, 6, (2200, 2900), (9.4, 0.9, 3.4, 0.6), 18, 4, (8, 14)),
]
LEAGUE_BOTS = [[100, 0, 0, 0, 0, 0], [60, 40, 0, 0, 0, 0], [20, 60, 20, 0, 0, 0], [0, 40, 50, 10, 0, 0],
               [0, 10, 50, 40, 0, 0], [0, 0, 30, 50, 20, 0], [0, 0, 0, 40, 50, 10], [0, 0, 0, 10, 50, 40]]
BOT_NAMES = ("Ada_B; late lunch; Gus; K. Lindholm; SaltLick; Hana; oak table; Dag O.; BackRow; Mina 22; cheap "
             "seats; Pia; ThirdTry; soup of the day; Wes; T. Abara; Lantern; Ola K; left glove; Kofi; NorthGate; "
             "Ida; moss; R. Tanaka; spare_key; Vito; HighNoon Hal; Yara; wet socks; Cho; Marmalade; Ben from 4B; "
             "Tam; pinecone; S. Duarte; DoorIsOpen; Lev; old receipts; Noor J; Tin Whistle; Zed; half asleep; "
             "Elif; BusStop9; M. Novak; gravel; Ravi; two sugars; Uma; OffSeason; Jun; my cat won; Fay; E. "
             "Castellano; windowsill; Quin; Paddle; slow cooker; Sol; H. Bergman; crumbs; Eli; LastBench; Runa; "
             "tin roof; G. Petrov; Ama_7; nightbus; Otto; third_shelf; Leila; MudBoots; cold coffee; Nils; "
             "J. Moreau; umbrella; Suki; PorchLight; borrowed pen; Teo; D. Okoye; QuietFriday; Mar; toast first; "
             "Ivo K; Linden; B. Haddad; WrongTrain; Pilar; two left feet; Sam next door; Aiko; RainCheck; P. Silva; "
             "button box; Juno; Tuesday; Cleo; FogHorn_Fan; A. Keller; spare sock; Dov; longlunch").split("; ")

# ---------------------------------------------------------------- arena leagues
RANKS_OF_HUNTERS, RANK_TAGS = 16, 500         # ranks, and the tags to earn from one to the next
# name, percent that it adds to the pay, trophies where it begins, diamonds and tags that its best division wins in a
# season, the last place that wins trophies and the first that loses some
LEAGUES = [
    ("Bone", 0, 0, (5, 100), (2, 5)), ("Flint", 3, 100, (10, 200), (2, 4)), ("Copper", 6, 250, (15, 300), (2, 4)),
    ("Jade", 9, 450, (20, 450), (2, 4)), ("Amber", 12, 700, (30, 700), (2, 3)),
    ("Garnet", 16, 1000, (50, 1000), (2, 3)), ("Lapis", 20, 1400, (90, 1500), (2, 3)),
    ("Meteor", 25, 1900, (150, 2000), (1, 3)),
]
DIVISIONS = [("III", 0.4), ("II", 0.7), ("I", 1.0)]  # from the lowest; how far their prizes are on the way to the best
MATCH_POINTS = {"event_kill": 10, "event_headshot": 5, "event_one_shot": 5, "event_revenge": 5, "event_streak": 10}
PLACES = [(40, 40), (25, 20), (12, 5), (8, 10)]  # tags, and trophies won or lost
TAGS_FOR_POINTS = 0.4
MATCH = {  # seconds, and diamonds for a return at once
    "duration": 180, "respawnTime": 6, "respawnCost": 5, "matchmakingQueryTime": 1, "matchmakingExpandTime": 1,
    "matchmakingExpandLeagueLimit": 3, "matchmakingRoomWaitFound": 4, "matchmakingRoomWaitNotFound": 5,
}
