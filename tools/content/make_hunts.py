"""Animals and the hunts of all modes."""
import re
import sys

import animals as A
import goods as G
import hunts as H
import model as M
from make_rifles import BY_ID, RIFLES
from tables import nice, table
from views import first_look

ORGANS = {"any": "Any", "head": "HeadShot", "heart": "HeartShot", "lung": "LungShot", "brain": "BrainShot"}
ASKS = {"zoom": "max_zoom", "steady": "stability", "heat": "life_detection", "mag": "magazine", "fast": "reload"}
ROUTES = {"n": [1, 2, 3], "m": [3, 4, 5], "f": [6, 7, 5]}
FIRST_MEETING, STAGE, RUSH = 20, 8, [11, 12, 13, 14, 15, 16]
EVENING, NIGHT, MORNING, NOON, STORM = HOURS = range(5)  # each place of a map is there at all of them
HOUR_NAMES = ["evening", "night", "morning", "noon", "storm"]  # in hunts.py
LIGHTS = ["low sun", "night", "low sun", "noon", "storm"]  # of the hours: what differs at first sight
FIRST_DAYS = 4  # hunts of a new player before the first night
SMALL = 1.8  # metres
# Of a map's place: ways that are hidden for long, so the first ones come elsewhere.
LATE = {(1, 2): [11], (2, 0): [13, 12, 11]}
FIRST_BUILT = RIFLES[0].damage[0] + RIFLES[0].parts["ammopart"][0]["upgr_dmg"]  # the first part that the player builds
HUSK = "husk"
REEF = 100  # the map of all who swim


# ------------------------------------------------------------------ animals
class Animal:
    def __init__(self, key):
        self.key = key
        animal = {**A.ANIMALS, **A.SWIMMERS}[key]
        self.id, self.kind, self.shots, self.first, self.reaction, self.height, self.length = animal
        self.life = round(self.shots * M.DAMAGE[self.first - 1])

    def row(self):
        return {
            "id": self.id, "prefab_id": self.id, "type": self.kind, "hp": self.life,
            "speed_1": 22, "speed_2": 100, "acceleration": 20, "reaction_time": self.reaction,
            "QTEAngleMod": 1, "QTEDropSpeedMod": 1,
            "height": self.height, "length": self.length,
            "presentation_position": "0;0;0", "presentation_rotation": "0;0;0", "presentation_scale": "1;1;1",
        }

    def aimed_hit(self, organ):
        """Factor of a hit in the demanded organ, else in the head."""
        hits = M.HUSK if self.key == HUSK else M.ORGANS
        return hits[organ if self.key != HUSK and organ in hits else "HeadShot"][0]


ANIMALS = {key: Animal(key) for key in A.ANIMALS}
SWIMMERS = {key: Animal(key) for key in A.SWIMMERS}
ALL = {**ANIMALS, **SWIMMERS}


def extra_life(keys, main, damage, organ):
    """Life that a hunt adds to every animal: the target gets its shots, but the demanded organ always does at once,
    and every predator falls to one hit in the head."""
    main = ALL[main]
    wish = main.shots * damage - main.life
    for animal in {main, *(ALL[key] for key in keys)}:
        if animal.kind == "Hunter" or (animal is main and organ != "Any"):
            wish = min(wish, animal.aimed_hit(organ) * 0.95 * damage - animal.life)
    return int(max(wish, 5 - min(ALL[key].life for key in keys)))


def boss_damage(number):
    """Damage that boss 1 to 30 asks for; the first asks for nothing."""
    tier, place = (number - 1) // 6 + 1, (number - 1) % 6 + 1
    return 0 if number == 1 else M.demand(tier, place * 5)


def boss_life(number, shots, attacks):
    """One good shot less than it takes. Who attacks has something left for the last one, or for the close fight; who
    flees would get away with it."""
    damage = boss_damage(number) or FIRST_BUILT
    return round(damage * (M.BOSS_ORGAN * (shots - 1) + (M.BOSS_REST if attacks else 0)))


def make_animals():
    rows = [animal.row() for animal in (*ANIMALS.values(), *SWIMMERS.values())]
    for number, (model, _, shots, _) in enumerate(A.BOSSES, 1):
        animal, size = ANIMALS[model], A.BOSS_SIZE.get(model, 1.2)
        attacks = animal.kind == "Hunter" or model in A.BOSS_FIGHTERS
        rows.append({
            **animal.row(), "id": 100 + number, "type": "Hunter" if attacks else "Prey",
            "hp": boss_life(number, shots, attacks),
            "height": round(animal.height * size, 1), "length": round(animal.length * size, 1),
        })
    table("enemies", rows, "Animals; 101 to 130 are the bosses and borrow a model")
    maps = [{"mapID": t, "enemies": [a.id for a in ANIMALS.values() if a.first <= t]} for t in range(1, 6)]
    reef = {"mapID": 100, "enemies": [a.id for a in SWIMMERS.values()]}
    table("enemiesonmap", [*maps, reef], "Who lives where; 100 is under water")


# ------------------------------------------------------------------ hunts
class Hunt:
    """One line of hunts.py."""

    def __init__(self, line):
        self.target, kills, organ, time, place, *more = line.split()
        self.kills, self.count = map(int, kills.split("/"))
        self.organ, self.time = ORGANS[organ], int(time)
        self.place, self.range = int(place[0]) - 1, place[1]
        self.extras, self.asks, self.hour = [], [], None
        for word in more:
            match = re.fullmatch(r"\+(\d*)(\w+)", word)
            if match:
                self.extras += [match[2]] * int(match[1] or 1)
            elif word in HOUR_NAMES:
                self.hour = HOUR_NAMES.index(word)
            else:
                self.asks.append(word)
        unknown = {self.target, *self.extras} - ALL.keys() | {self.range} - ROUTES.keys() | set(self.asks) - ASKS.keys()
        if unknown:
            raise KeyError(*unknown)

    def spawns(self):
        """Puts the animals on routes: at most four on one, the uninvited on a route of their own."""
        most = 2 if self.extras else 3
        routes = ROUTES[self.range][: min(most, max(1, (self.count + 1) // 2))]
        groups = [[] for _ in routes]
        for n in range(self.count):
            groups[n % len(routes)].append(ALL[self.target].id)
        if self.extras:
            routes = routes + [next(r for r in (4, 2, 7) if r not in routes)]
            groups.append([ALL[key].id for key in self.extras])
        columns = {
            "target_enemy_id": ALL[self.target].id, "route_id": routes,
            "enemy_id": ";".join("|".join(map(str, group)) for group in groups),
        }
        organ = "HeadShot" if self.target == HUSK else self.organ if ALL[self.target].kind == "Prey" else None
        pace = min(M.HIDDEN_PACE.get(organ, 1), M.THIN_PACE if self.target == "wader" else 1)
        paces = {"speed1_override": M.HUSK_CALM if self.target == HUSK else 1, "speed2_override": pace}
        for column, factor in paces.items():
            if factor < 1:
                columns[column] = ";".join("|".join([str(factor)] * len(group)) for group in groups)
        return columns


def hunts(lists):
    """(tier, number, hunt) for every line."""
    a_map = 30 if lists is H.STORY else 10
    for tier, text in enumerate(lists, 1):
        lines = text.strip().split("\n")
        if len(lines) != a_map:
            sys.exit(f"hunts.py: map {tier} has {len(lines)} hunts in place of {a_map}")
        for number, line in enumerate(lines, 1):
            try:
                hunt = Hunt(line)
            except (KeyError, ValueError) as fault:
                sys.exit(f"hunts.py: '{line}' isn't understood: {fault}")
            yield tier, number, hunt


def newest(tier, number):
    """The gold rifle that is due last before the hunt, and the hunt that asks for its parts."""
    place = int(number >= M.RIFLE_DUE[1])
    return RIFLES[3 * (tier - 1) + place], M.RIFLE_BUILT[place]


def all_have(rifles, asks):
    """The values that all these rifles have."""
    return {ASKS[ask]: (max if ask == "fast" else min)(rifle[ASKS[ask]] for rifle in rifles) for ask in asks}


def asked(tier, number, damage, asks):
    """What the hunt asks of the rifle besides damage: what any gold rifle that is strong enough does as it is bought.
    One hunt asks for parts."""
    last, built = newest(tier, number)
    able = []
    for rifle in RIFLES:
        if not rifle.diamonds and rifle.tier <= tier and rifle.at(5)["damage"] >= damage:
            able.append(rifle.at(M.ASKED_LEVEL if rifle is last and number == built else 0))
    return all_have(able, asks)


def wished(tier, number, asks):
    """What the last hunts recommend until the newest gold rifle is built: what it will be asked for then, and better
    parts, where a full purse goes. Later gold is saved for the next one."""
    rifle, built = newest(tier, number)
    if not built - M.WISHED_HUNTS[tier - 1] < number <= built:
        return {}
    least, levels = M.demand(tier, built), M.WISHED_LEVELS[tier > 1]
    strong = [other.at(6) for other in RIFLES if other.tier <= tier and other.damage[1] >= least]
    wishes = {"damage": max(least, min(other["damage"] for other in [rifle.at(levels["damage"]), *strong]))}
    for ask in asks:
        wishes |= all_have([rifle.at(levels[ask]), *strong], [ask])
    return wishes


def story_hours(tier, hunts):
    """For each hunt of a map the hour that its text tells of. Else the day goes on from hunt to hunt, but past the
    lights that the place has in the two hunts there before and after, and past a night that would hide the animals."""
    hours = [hunt.hour for hunt in hunts]
    for number, hunt in enumerate(hunts):
        if hunt.hour is not None:
            continue
        there = [(n, hours[n]) for n, other in enumerate(hunts) if other.place == hunt.place]
        before = [hour for n, hour in there if n < number][:-3:-1]
        after = [hour for n, hour in there if n > number][:2]

        def likeness(hour):
            return sum(2 - far for way in (before, after) for far, other in enumerate(way)
                       if other is not None and LIGHTS[other] == LIGHTS[hour])

        is_seen = ALL[hunt.target].height > SMALL and hunt.range != "f"
        has_night = is_seen and (tier > 1 or number >= FIRST_DAYS)
        last = hours[number - 1] if number else STORM
        beside = {last, *hours[number + 1 : number + 2]}
        day = [hour for hour in (*HOURS[last:], *HOURS[:last]) if hour not in beside and (hour != NIGHT or has_night)]
        hours[number] = min(day, key=likeness)
    return hours


def common(tier, number, place, hour, look):
    """Columns that every hunt has. look: where the player does at first."""
    return {
        "mission": number, "map_group_id": tier, "player_spawn_id": 10 * hour + place, "player_spawn_rot": look,
        "spawn_group_id": place, "energy_cost": 1, "kill_by": "Any",
        "QTEAngleMod": 1, "QTEDropSpeedMod": 1, "base_restart_cost": 4 + tier,
        "targert_arrow_time": max(45, 105 - 15 * tier), "targert_arrow_blink_time": 2,
        "alert_delay": 0.1 if tier == 1 else 0,
    }


def needs(required, recommended=None):
    values = {"req_" + column: value for column, value in required.items() if value}
    values.update({"rec_" + column: value for column, value in (recommended or {}).items() if value})
    return values


def pay(gold, xp, xp_lost_share):
    return {"gold_success": nice(gold), "gold_fail": nice(gold * M.LOST_SHARE), "xp_success": xp,
            "xp_fail": xp // xp_lost_share}


def make_story():
    rows, story = [], list(hunts(H.STORY))
    hours = {tier: story_hours(tier, [hunt for its_map, _, hunt in story if its_map == tier]) for tier in range(1, 6)}
    for tier, number, hunt in story:
        damage, free = M.demand(tier, number), number < M.RIFLE_DUE[0]
        power, keys = max(damage, M.DAMAGE[0]), [hunt.target, *hunt.extras]
        required = {"damage": damage, **({} if free else asked(tier, number, damage, hunt.asks))}
        recommended = {} if free else wished(tier, number, hunt.asks)
        spawns, is_first = hunt.spawns(), tier == number == 1
        if is_first:
            spawns["route_id"] = [FIRST_MEETING]
        look = first_look(tier, hunt.place, spawns["route_id"][0])
        row = {
            "id": (tier - 1) * 30 + number, "descr_no": f"t{tier}_{number:02}",
            **common(tier, number, hunt.place, hours[tier][number - 1], look),
            "time": hunt.time, "kill_by": hunt.organ, "aim_mission": hunt.kills,
            **pay(M.hunt_gold(tier, number), M.hunt_xp(tier, number), 5),
            "mod_hp": extra_life(keys, hunt.target, power, hunt.organ),
            "life_detection_delay": 2 if "heat" in hunt.asks else 0, **spawns, **needs(required, recommended),
        }
        if is_first:  # the lesson: only the brain, and so the close fight, ends it at once
            row["speed2_override"] = 1.9  # he can but watch it come
            most, brain = M.ORGANS["HeartShot"][0], M.ORGANS["BrainShot"][0]
            row["mod_hp"] = int((most + brain) / 2 * M.DAMAGE[0]) - ANIMALS[hunt.target].life
        rows.append(row)
    table("normalmissions", rows, "Story: thirty hunts a map, in order")


def make_bosses():
    rows = []
    for number, (_, organ, _, pace) in enumerate(A.BOSSES, 1):
        tier, place = (number - 1) // 6 + 1, (number - 1) % 6 + 1
        recommended = None
        if number == 1:
            recommended = {"damage": FIRST_BUILT}  # the lesson's
        elif place == 6:
            recommended = {"damage": RIFLES[3 * tier - 1].damage[0]}  # only the map's best rifle has it
        stand, route = (place - 1) % 3, ROUTES["n"][0] if number == 1 else STAGE
        hour = HOUR_NAMES.index(A.BOSS_HOURS.get(number, ("storm", "night")[(place - 1) % 2]))
        rows.append({
            "id": number, "descr_no": f"boss_{number:02}", "descr_preview_no": f"boss_{number:02}_look",
            "descr_loading_no": "boss_" + organ.replace("Shot", "").lower(),
            **common(tier, place, stand, hour, first_look(tier, stand, route)),
            "kill_by": organ, "aim_mission": 1,
            "targert_arrow_time": 600,  # he may not be lost
            **pay(M.BOSS_HUNTS * M.hunt_gold(tier, place * 5), 2 * M.hunt_xp(tier, place * 5), 8),
            "target_enemy_id": 100 + number, "route_id": route, "enemy_id": 100 + number,
            "speed2_override": pace,
            **needs({"damage": boss_damage(number)}, recommended),
        })
    table("bossmissions", rows, "Six bosses a map; the sixth opens the next map")


def make_wanted():
    rows = []
    for tier, number, hunt in hunts(H.WANTED):
        damage, spawns = M.demand(tier, 1), hunt.spawns()
        look = first_look(REEF if hunt.target in A.SWIMMERS else tier, hunt.place, spawns["route_id"][0])
        rows.append({
            "id": (tier - 1) * 10 + number, "descr_no": "wanted",
            **common(tier, number, hunt.place, HOURS[number % len(HOURS)], look),
            "time": hunt.time, "kill_by": hunt.organ, "aim_mission": hunt.kills,
            **pay(M.WANTED_HUNTS * M.hunt(tier), M.hunt_xp(tier, 10), 5),
            "mod_hp": extra_life([hunt.target], hunt.target, max(damage, M.DAMAGE[0]), hunt.organ),
            **spawns, **needs({"damage": damage}),
        })
    table("wantedmissions", rows, "Ten notices a map, drawn at random, for ever")


def wave(number, keys, routes, delay, total, on_start):
    """A wave without limits for single animals, all alerted."""
    return {
        f"route_id_wave{number}": routes, f"target_id_wave{number}": "|".join(str(ANIMALS[key].id) for key in keys),
        f"total_spawn_wave{number}": total, f"spawn_limit_wave{number}": "|".join(["-1"] * len(keys)),
        f"delay_wave{number}": delay, f"spawn_on_start_wave{number}": on_start,
        f"isAlerted_wave{number}": [1] * len(routes),
    }


def rush(tier, place):
    """The ways to the player, those in plain view first."""
    late = LATE.get((tier, place), [])
    return [route for route in RUSH if route not in late] + late


def make_survival():
    rows = []
    for tier, waves in enumerate(H.SURVIVAL, 1):
        for level in (1, 2, 3):
            damage = M.demand(tier, (1, 15, 28)[level - 1])
            counts = [2 + 2 * level, 3 + 2 * level, 2 + 2 * level]
            delay = (6, 8) if level < 3 else (5, 6)  # nobody waits long for the next
            gold_a_point = M.SURVIVAL_HUNTS[level - 1] * M.hunt(tier) / (17 * sum(counts))  # of an average kill
            xp = M.hunt_xp(tier, 10 * level)
            place, routes = level - 1, rush(tier, level - 1)
            look = first_look(tier, place, routes[0], comes=True)
            row = {
                "id": (tier - 1) * 3 + level, "difficulty_mode": level, "descr_no": f"survival_{tier}",
                **common(tier, level, place, (NOON, STORM, NIGHT)[place], look),
                "aim_mission": sum(counts), "enemy_waves": len(waves),
                "kill_points": 10, "headshot_points": 4, "lungshot_points": 4, "heartshot_points": 6,
                "brainshot_points": 10, "combo_points": 1, "combo_time": 12,
                "soft_points": max(1, round(gold_a_point)), "xp_success": xp, "xp_fail": xp // 2,
                "mod_hp": extra_life(sum(waves, []), waves[0][0], max(damage, M.DAMAGE[0]), "Any"),
                "wait_time_waves": 5, **needs({"damage": damage}),
            }
            for number, (keys, count) in enumerate(zip(waves, counts), 1):
                total = count - 1 if number == 1 else count  # one stands there before the hunt begins
                row.update(wave(number, keys, routes[number - 1 : number + 2], delay, total, [1, 0, 0]))
            rows.append(row)
    table("survivalmissions", rows, "Three waves; aim_mission: all of them")


def make_extermination():
    rows = []
    for tier, crowd in enumerate(H.EXTERMINATION, 1):
        for number in (1, 2, 3):
            damage, xp = M.demand(tier, 1), M.hunt_xp(tier, 15)
            keys = crowd[: max(2, number)]
            place, routes = number - 1, rush(tier, number - 1)[:4]
            look = first_look(tier, place, routes[0], comes=True)
            delay = [(6, 9), (4, 7), (3, 5)][number - 1]  # the first leaves more time to shoot
            rows.append({
                "id": (tier - 1) * 3 + number, "descr_no": f"extermination_{tier}",
                "difficulty_level": ["Easy", "Medium", "Hard", "VeryHard", "Extreme"][tier - 1],
                **common(tier, number, place, (MORNING, EVENING, STORM)[place], look),
                "time": 75 + 15 * number, "badge_reward": 30 + 10 * tier,
                "badges_body": 2, "badges_head": 4, "badges_brain": 5, "badges_heart": 4, "badges_lung": 3,
                "xp_success": xp, "xp_fail": xp // 2,
                "mod_hp": extra_life(keys, keys[-1], max(damage, M.DAMAGE[0]), "Any"),
                **wave(1, keys, routes, delay, 0, [1, 1, 0, 0]), "wait_time_waves": 3,
                **needs({}, {"damage": damage}),
            })
    table("exterminationmissions", rows, "One crowd without end, a clock and a badge cap")


def make_daily_hunt():
    rows = []
    for number, (rifle, mode, mission, kills, seconds) in enumerate(H.DAILY, 1):
        tier = BY_ID[rifle].tier
        xp = M.hunt_xp(tier, 20)
        rows.append({
            "id": number, "gun_id": rifle, "mission_mode": mode, "mission_id": mission, "aim_mission": kills,
            "time": seconds, "reward_id": G.DIAMOND, "quantity": G.DAILY_HUNT_DIAMONDS, "xp_success": xp,
            "xp_fail": 0, "gun_discount": M.DAILY_DISCOUNT,  # it costs no energy and can be begun again at once
        })
    table("dailyhuntingmissions", rows, "One hunt a day with a borrowed rifle, fully built")


def make():
    make_animals()
    make_story()
    make_bosses()
    make_wanted()
    make_survival()
    make_extermination()
    make_daily_hunt()
