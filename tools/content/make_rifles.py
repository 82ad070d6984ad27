"""Rifles, their six parts, weapon levels and addons."""
import math
import sys

import goods as G
import model as M
import rifles as R
from tables import nice, steps, table

PARTS = ["scopepart", "ammopart", "bodypart", "grippart", "barrelpart", "magazinepart"]
SECONDS = 60


class Rifle:
    """One rifle with its statistics at every part level."""

    def __init__(self, order, entry):
        self.id, self.stability, self.zoom, self.magazine, self.reload, self.heat, self.bolt = entry
        self.order, self.tier, place = order, order // 3 + 1, order % 3
        low, high = M.DAMAGE[self.tier - 1], M.DAMAGE[self.tier]
        self.damage = tuple(round(low + share * (high - low)) for share in M.RIFLE_DAMAGE[place])
        self.rise = M.PRICES[self.tier - 1]
        hunts = M.BEST_RIFLE_HUNTS[self.tier - 1] if place == 2 else M.RIFLE_HUNTS[place] * self.rise
        self.gold = nice(hunts * M.hunt(self.tier))
        self.diamonds = int(self.gold / G.GOLD_OF_DIAMOND) if place == 2 else None
        if order == 0:
            self.gold = M.FIRST_RIFLE
        self.slots = 4 if order == 0 else 5
        self.parts = self.build()

    def build(self):
        """part table -> six levels of {column: what the level adds}"""
        gain = self.damage[1] - self.damage[0]
        ammo = steps(round(gain * R.DAMAGE_SHARES["ammopart"]), 6, R.DAMAGE_PACE, 1)
        barrel = steps(round(gain * R.DAMAGE_SHARES["barrelpart"]), 6, R.DAMAGE_PACE, 1)
        body = steps(gain - sum(ammo) - sum(barrel), 6, R.DAMAGE_PACE, 1)
        hold = self.stability[1] - self.stability[0]
        hold_body, hold_grip = steps(hold // 2, 6, 1.0, 1), steps(hold - hold // 2, 6, 1.0, 1)
        zoom = steps(self.zoom[1] - self.zoom[0], 6)
        heat = steps(self.heat[1] - self.heat[0], 6)
        rounds = self.magazine[1] - self.magazine[0]
        more_rounds = [(n + 1) * rounds // 6 - n * rounds // 6 for n in range(6)]
        tenths = round((self.reload[0] - self.reload[1]) * 10)
        by_grip, by_magazine = steps(tenths // 2, 6), steps(tenths - tenths // 2, 6)
        columns = {
            "scopepart": {"upgr_max_zoom": zoom, "upgr_max_life_detection": heat},
            "ammopart": {"upgr_dmg": ammo},
            "bodypart": {"upgr_dmg": body, "upgr_stability": hold_body},
            "grippart": {"upgr_stability": hold_grip, "upgr_reload_time": [-t / 10 for t in by_grip]},
            "barrelpart": {"upgr_dmg": barrel},
            "magazinepart": {"upgr_magazine_size": more_rounds, "upgr_reload_time": [-t / 10 for t in by_magazine]},
        }
        return {part: [{c: v[n] for c, v in gains.items()} for n in range(6)] for part, gains in columns.items()}

    def at(self, level):
        """Statistics with every part at that level."""

        def with_parts(base, column):
            return base + sum(step.get(column, 0) for part in self.parts.values() for step in part[:level])

        return {
            "damage": with_parts(self.damage[0], "upgr_dmg"),
            "stability": with_parts(self.stability[0], "upgr_stability"),
            "max_zoom": with_parts(self.zoom[0], "upgr_max_zoom"),
            "magazine": with_parts(self.magazine[0], "upgr_magazine_size"),
            "reload": round(with_parts(self.reload[0], "upgr_reload_time"), 1),
            "life_detection": with_parts(self.heat[0], "upgr_max_life_detection"),
        }


def read(order, entry):
    try:
        return Rifle(order, entry)
    except (AssertionError, TypeError, ValueError) as fault:
        sys.exit(f"rifles.py: {entry} isn't understood: {fault}")


if sorted(entry[0] for entry in R.TIER_RIFLES) != list(range(1, 16)):
    sys.exit("rifles.py lists the rifles 1 to 15, each once: a new one takes the place of another")
RIFLES = [read(order, entry) for order, entry in enumerate(R.TIER_RIFLES)]
BY_ID = {rifle.id: rifle for rifle in RIFLES}


def gun_row(rifle):
    full, reload_speed = rifle.at(6), round(3 / rifle.reload[0], 2)
    return {
        "gun_id": rifle.id, "gun_type": 1, "gun_order": rifle.order, "gun_tier": rifle.tier,
        "cost_id1": G.GOLD, "cost_quant1": rifle.gold, "cost_id2": G.DIAMOND, "cost_quant2": rifle.diamonds,
        "dmg": rifle.damage[0], "dmg_water": rifle.damage[0], "max_zoom": rifle.zoom[0],
        "infravision": rifle.heat[0], "stability": rifle.stability[0], "cs": rifle.magazine[0],
        "reload_clip": rifle.reload[0], "reload_bullet": rifle.bolt, "bolt_spd": round(1.6 / rifle.bolt, 2),
        "shoot_spd": 1, "reload_zoom_spd": reload_speed, "reload_unzoom_spd": reload_speed,
        "slot_size": rifle.slots, "shell_capacity": 1, "shotgun_accuracy": 0,
        "recoil_scale_up": 1, "recoil_scale_down": 1, "max_recoil": 1, "water_ressistance": 0, "map_lock": None,
        "maxed_dmg": full["damage"], "maxed_stability": full["stability"], "maxed_max_zoom": full["max_zoom"],
        "maxed_cs": full["magazine"], "maxed_reload_clip": full["reload"], "maxed_infravision": full["life_detection"],
    }


def skip_price(minutes):
    """What it costs at first. The same wait costs the same everywhere."""
    return math.ceil((minutes * SECONDS) ** M.SKIP_EXPONENT)


def blueprints_row(rifle):
    row = {"gun_id": rifle.id, "gun_type": 1}
    for level, (amount, minutes) in enumerate(R.BLUEPRINTS[: rifle.slots - 1], 2):
        skip = skip_price(minutes)
        if rifle.order == 0 and level == 2:
            (amount, minutes), skip = R.FIRST_LEVEL, 0
        row.update({
            f"levelup_{level}": amount, f"levelup_wait_{level}": minutes * SECONDS,
            f"Levelup{level}_skip_wait_cost_id2": skip,
        })
    return row


def part_rows(rifle, part):
    totals = {}
    for level, gains in enumerate(rifle.parts[part], 1):
        hunts = M.PART_HUNTS[level - 1] * M.PART_PRICES[rifle.order % 3] * rifle.rise
        gold, skip = nice(hunts * M.hunt(rifle.tier)), skip_price(M.PART_MINUTES[level - 1])
        row = {
            "id": (rifle.id - 1) * 6 + level, "gun_type": 1, "gun": rifle.id, "upgr_lvl": level,
            "cost_id1": gold, "cost_id2": int(gold / G.GOLD_OF_DIAMOND) + skip,  # at once
            "upgr_time": M.PART_MINUTES[level - 1] * SECONDS,
            "skip_upgr_cost_id2": skip,
        }
        for column, gain in gains.items():
            totals[column] = round(totals.get(column, 0) + gain, 1)
            row.update({column: gain, column + "_total": totals[column]})
        if part == "scopepart":
            row["scope_id"] = (level + 1) // 2
        yield row


def make():
    table("guns", map(gun_row, RIFLES), "Rifles; gun_type 1")
    table("blueprints", map(blueprints_row, RIFLES), "Weapon levels 2 to 5: blueprints, seconds, diamonds to skip")
    for part in PARTS:
        rows = [row for rifle in RIFLES for row in part_rows(rifle, part)]
        table(part, rows, "Six levels a rifle; _total is the whole gain at that level")

    rows = []
    for kind, (column, values) in enumerate(R.ADDONS):
        for quality, value in enumerate(values):
            rows.append({
                "id": kind * 5 + quality, "mod": kind + 1, "quality_lvl": quality + 1,
                "cost_id2": R.ADDON_REMOVAL[quality], **{c: 0 for c, _ in R.ADDONS}, column: value,
            })
    table("addons", rows, "Addons: six kinds in five qualities")
