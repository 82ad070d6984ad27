"""Where the player looks as a hunt begins: at the first animal, or at the ways by which it will come."""
import functools
import math
import pathlib
import re

FOLDER = pathlib.Path(__file__).parents[2] / "assets/templates/maps"
MAPS = {1: "Map1Harbor", 2: "Rev2Edid", 3: "Map3Desert", 4: "Map4Temple", 5: "Map5Base", 100: "MapUnderwater"}
LEAST, MOST = 8, 16  # degrees from the animal to the middle of the picture: at its right the rifle would hide it
TURN = 75  # degrees that he can turn to either side
SOON = range(0, 60, 4)  # metres of its run


@functools.cache
def read(name):
    return (FOLDER / f"{name}.yaml").read_text(encoding="utf-8")


def numbers(text):
    return [float(number) for number in text.split(",")]


@functools.cache
def place(level, number):
    """Position and direction of who stands there."""
    at, turn = re.search(rf"name: Place{number}, at: \[(.*?)], turn: \[(.*?)]", read(MAPS[level])).groups()
    return numbers(at), numbers(turn)[1]


@functools.cache
def routes(level, group):
    """Of each route's points: where they are and what else they say."""
    holder = read(MAPS[level] + "Routes").split("\n- name: Routes")[group + 1]
    parts = re.split(r"\n  - name: Route(\d+)", holder)
    found = {}
    for number, text in zip(parts[1::2], parts[2::2]):
        points = re.findall(r"name: (\w+), at: \[(.*?)], \w+: \{(.*)}}", text)
        found[int(number)] = {name: (numbers(at), fields) for name, at, fields in points}
    return found


def run(route, first):
    """Corners of the way to the player that begins at a point."""
    way, to = [route[first][0]], re.search(r"attackPoints: \.\./(\w+)", route[first][1])
    while to:
        at, fields = route[to[1]]
        way.append(at)
        to = re.search(r"nextPoints: \.\./(\w+)", fields)
    return way


def along(way, metres):
    for a, b in zip(way, way[1:]):
        length = math.dist(a, b)
        if metres < length:
            return [p + (q - p) * metres / length for p, q in zip(a, b)]
        metres -= length
    return way[-1]


def first_look(level, group, route, comes=False):
    """Degrees to the right of the place's own direction. Who doesn't come at once walks about there."""
    (x, _, z), turned = place(level, group)
    route = routes(level, group)[route]

    def aside(at):
        angle = (math.degrees(math.atan2(at[0] - x, at[2] - z)) - turned + 180) % 360 - 180
        return max(-TURN, min(TURN, angle))

    starts = [name for name, (_, fields) in route.items() if "idle: yes" in fields]
    ways = [run(route, name) for name in starts if "attackPoints" in route[name][1]]
    angles = [aside(along(way, metres)) for way in ways for metres in SOON] if comes else []
    first = [aside(route[name][0]) for name in starts]
    angles += first
    return round(max(sum(first) / len(first), min(max(angles) + LEAST, min(angles) + MOST)))
