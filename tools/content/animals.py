"""Everything that walks. Life is given in shots: 1.3 means that a body shot of the damage asked for does not do."""

ANIMALS = {
    # key: (id, kind, shots, first tier, reaction s, height m, length m)
    "husk": (1, "Hunter", 1.4, 1, 0.2, 1.8, None),
    "grazer": (2, "Prey", 0.9, 1, 0.1, 3.1, 8.0),
    "runner": (3, "Hunter", 0.7, 1, 1.0, 1.4, 3.2),
    "shieldhorn": (4, "Prey", 1.3, 1, 0.3, 2.6, 7.0),
    "ridgeback": (5, "Hunter", 2.8, 1, 1.5, 4.2, 11.0),
    "longneck": (6, "Prey", 2.6, 2, 0.5, 9.5, 21.0),
    "wader": (7, "Prey", 0.5, 2, 0.05, 2.9, 4.0),
    "clubtail": (8, "Prey", 1.8, 3, 0.4, 1.9, 7.5),
    "sailback": (9, "Hunter", 2.7, 3, 1.4, 3.9, 12.0),
    "tusker": (10, "Prey", 1.8, 4, 0.4, 3.6, 6.0),
    "longtooth": (11, "Hunter", 1.0, 4, 0.8, 1.3, 2.6),
    "thornback": (12, "Prey", 1.6, 5, 0.3, 2.8, 8.5),
    "tyrant": (13, "Hunter", 2.8, 5, 1.3, 5.4, 13.5),
}

# Who lives in the reef, under water: only wanted notices lead there.
SWIMMERS = {
    "longjaw": (14, "Hunter", 1.2, 3, 0.4, 2.1, 9.4),
}

# Six a tier, in order: model, organ that counts, good shots that it takes (the last may be that of the close fight),
# and its pace. They grow from first to last: more shots, then less time for them. Against the first, one good shot is
# enough to win the close fight.
BOSSES = [
    ("runner", "LungShot", 2, 0.55), ("grazer", "HeartShot", 4, 0.42), ("shieldhorn", "LungShot", 4, 0.4),
    ("runner", "HeadShot", 4, 0.6), ("grazer", "LungShot", 4, 0.45), ("ridgeback", "HeartShot", 4, 0.5),
    ("wader", "HeadShot", 5, 0.5), ("shieldhorn", "LungShot", 5, 0.55), ("runner", "BrainShot", 4, 0.65),
    ("longneck", "HeartShot", 6, 0.52), ("grazer", "HeadShot", 6, 0.5), ("ridgeback", "LungShot", 5, 0.5),
    ("clubtail", "LungShot", 5, 0.45), ("wader", "LungShot", 5, 0.42), ("sailback", "HeartShot", 6, 0.52),
    ("shieldhorn", "HeartShot", 6, 0.5), ("longneck", "BrainShot", 6, 0.52), ("sailback", "LungShot", 6, 0.52),
    ("tusker", "HeartShot", 6, 0.46), ("longtooth", "LungShot", 5, 0.34), ("clubtail", "HeartShot", 6, 0.45),
    ("ridgeback", "BrainShot", 5, 0.52), ("tusker", "HeartShot", 6, 0.38), ("longtooth", "HeartShot", 5, 0.34),
    ("thornback", "LungShot", 6, 0.5), ("longtooth", "BrainShot", 5, 0.34), ("sailback", "HeadShot", 5, 0.52),
    ("longneck", "LungShot", 7, 0.5), ("ridgeback", "HeartShot", 5, 0.42), ("tyrant", "LungShot", 6, 0.37),
]
BOSS_FIGHTERS = {"shieldhorn", "clubtail", "tusker", "thornback"}  # as leaders they don't run away
BOSS_SIZE = {"longtooth": 2.2}  # against its herd; all others are 1.2 times as large
BOSS_HOURS = {14: "morning", 15: "noon", 18: "noon"}  # of which their texts speak; all others: storm, night
