"""The fifteen rifles and their parts, in armory order: three a tier, the third for diamonds.

Numbers: stability %, zoom, magazine, reload s, heat vision s, each (as bought, fully built); bolt s. Through the
scope the next shot comes about 1.5 s later than that: the scope goes down and up again."""

TIER_RIFLES = [
    # id, stability, zoom, magazine, reload, heat vision, bolt
    (2, (36, 62), (6, 12), (3, 6), (3.4, 2.2), (4, 10), 1.8),
    (3, (44, 72), (7, 13), (4, 7), (3.2, 2.0), (4, 10), 1.6),
    (6, (50, 76), (8, 14), (6, 9), (2.6, 1.4), (5, 11), 1.0),
    (4, (42, 70), (9, 15), (4, 7), (3.2, 2.0), (5, 11), 1.6),
    (5, (58, 84), (8, 14), (3, 6), (3.4, 2.2), (5, 11), 1.9),
    (9, (56, 82), (10, 16), (5, 8), (2.8, 1.6), (9, 15), 1.3),
    (7, (46, 74), (13, 19), (3, 6), (3.4, 2.2), (5, 11), 1.8),
    (8, (48, 74), (10, 16), (8, 11), (3.0, 1.8), (6, 12), 1.0),
    (15, (60, 86), (13, 19), (6, 9), (2.6, 1.4), (8, 14), 1.2),
    (10, (48, 76), (12, 18), (4, 7), (3.4, 2.2), (6, 12), 1.8),
    (11, (64, 90), (15, 21), (4, 7), (3.0, 1.8), (7, 13), 1.7),
    (12, (66, 90), (15, 21), (6, 9), (2.6, 1.4), (10, 16), 1.2),
    (13, (54, 82), (14, 20), (5, 8), (3.2, 2.0), (7, 13), 1.6),
    (14, (62, 90), (19, 25), (5, 8), (3.2, 2.0), (8, 14), 1.7),
    (1, (70, 94), (18, 24), (8, 11), (2.4, 1.2), (11, 17), 1.0),
]

# What share of the rifle's gain in damage comes from which part. The body has the rest.
DAMAGE_SHARES = {"ammopart": 0.45, "barrelpart": 0.35}
DAMAGE_PACE = 0.6  # what each level adds, against the one before: the cheap first ones are felt most

# Addons: kind, column, then the five qualities from common to legendary.
ADDONS = [
    ("upgr_dmg", [3, 5, 8, 12, 18]),
    ("upgr_stability", [2, 4, 6, 8, 11]),
    ("upgr_max_zoom", [1, 2, 3, 4, 6]),
    ("upgr_reload_time", [-0.1, -0.2, -0.3, -0.4, -0.6]),
    ("upgr_magazine_size", [1, 2, 3, 4, 6]),
    ("upgr_max_life_detection", [1, 2, 3, 4, 6]),
]
ADDON_REMOVAL = [2, 4, 8, 15, 30]  # diamonds to take one out, by quality

# Weapon level 2 to 5: blueprints, minutes. The first rifle's first step belongs to the tutorial: skipped free.
BLUEPRINTS = [(10, 3), (20, 12), (35, 45), (55, 120)]
FIRST_LEVEL = (10, 1)
