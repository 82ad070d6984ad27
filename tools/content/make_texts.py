"""The texts of assets/Texts as tables of the game. Each story hunt gets its objective: one text for each organ, for one
animal or several."""
import os

import hunts as H
from make_hunts import hunts
from tables import put

SOURCES = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets", "Texts")


def objectives():
    """Text id -> the id whose text it repeats."""
    for tier, number, hunt in hunts(H.STORY):
        organ = hunt.organ.replace("Shot", "").lower()
        if tier == number == 1:
            organ = "any"
        one = "_one" if hunt.kills == 1 else ""
        yield f"gameplay_objective_t{tier}_{number:02}", f"gameplay_objective_{organ}{one}"


def make():
    for name in sorted(os.listdir(SOURCES)):
        language, ending = os.path.splitext(name)
        if ending != ".txt":
            continue
        with open(os.path.join(SOURCES, name), encoding="utf-8") as file:
            content = file.read().replace(">{0} ", ">{0}\u00a0")  # a number stays in the line of what it counts
        texts = dict(line.split("\t", 1) for line in content.splitlines() if "\t" in line)
        content += "".join(f"{key}\t{texts[source]}\n" for key, source in objectives())
        put(f"Raw/Translations - {language}", content)
