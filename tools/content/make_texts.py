"""The texts of assets/Texts as tables of the game. Each story hunt gets its objective: one text for each organ, for one
animal or several."""
import os
import re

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


def keep_together(content):
    """A number stays in the line of what it counts, and so do the words of a button's name."""
    content = content.replace(">{0} ", ">{0}\u00a0")
    return re.sub("«[^»]{1,12}»|„[^“]{1,12}“", lambda name: name[0].replace(" ", "\u00a0"), content)


def make():
    for name in sorted(os.listdir(SOURCES)):
        language, ending = os.path.splitext(name)
        if ending != ".txt":
            continue
        with open(os.path.join(SOURCES, name), encoding="utf-8") as file:
            content = keep_together(file.read())
        texts = dict(line.split("\t", 1) for line in content.splitlines() if "\t" in line)
        content += "".join(f"{key}\t{texts[source]}\n" for key, source in objectives())
        put(f"Raw/Translations - {language}", content)
