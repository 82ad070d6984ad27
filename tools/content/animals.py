"""Everything that walks. Life is given in shots: 1.3 means that a body shot of the damage asked for does not do."""

ANIMALS = {
    # key: (id, kind, shots, first tier, reaction s, height m, length m)
    "husk": (1, "Hunter", 1.4, 1, 0.2, 1.8, None),
    "grazer": (2, "Prey", 0.9, 1, 0.1, 3.1, 8.0),
    "runner": (3, "Hunter", 0.7, 1, 1.0, 1.4, 3.2),
    "shieldhorn": (4, "Prey", 1.3, 1, 0.3, 2.6, 7.0),
    "ridgeback": (5, "Hunter", 1.7, 1, 1.5, 4.2, 11.0),
    "longneck": (6, "Prey", 1.9, 2, 0.5, 9.5, 21.0),
    "wader": (7, "Prey", 0.5, 2, 0.05, 2.9, 4.0),
    "clubtail": (8, "Prey", 1.8, 3, 0.4, 1.9, 7.5),
    "sailback": (9, "Hunter", 1.5, 3, 1.4, 3.9, 12.0),
    "tusker": (10, "Prey", 1.8, 4, 0.4, 3.6, 6.0),
    "longtooth": (11, "Hunter", 1.0, 4, 0.8, 1.3, 2.6),
    "thornback": (12, "Prey", 1.6, 5, 0.3, 2.8, 8.5),
    "tyrant": (13, "Hunter", 1.85, 5, 1.3, 5.4, 13.5),
}

# Who lives under water, where no hunt of the tables leads.
SWIMMERS = {
    "longjaw": (14, "Hunter", 1.2, 3, 0.4, 2.1, 9.4),
}

# Six a tier, in order: model, organ that counts.
BOSSES = [
    ("runner", "LungShot"), ("grazer", "HeartShot"), ("shieldhorn", "LungShot"),
    ("runner", "HeadShot"), ("grazer", "BrainShot"), ("ridgeback", "HeartShot"),
    ("wader", "HeartShot"), ("shieldhorn", "LungShot"), ("runner", "BrainShot"),
    ("longneck", "HeartShot"), ("grazer", "HeadShot"), ("ridgeback", "LungShot"),
    ("clubtail", "LungShot"), ("wader", "BrainShot"), ("sailback", "HeartShot"),
    ("shieldhorn", "HeartShot"), ("longneck", "BrainShot"), ("sailback", "LungShot"),
    ("tusker", "HeartShot"), ("longtooth", "LungShot"), ("clubtail", "HeartShot"),
    ("ridgeback", "BrainShot"), ("tusker", "LungShot"), ("longtooth", "HeartShot"),
    ("thornback", "HeartShot"), ("longtooth", "BrainShot"), ("sailback", "HeadShot"),
    ("longneck", "LungShot"), ("ridgeback", "HeartShot"), ("tyrant", "LungShot"),
]
