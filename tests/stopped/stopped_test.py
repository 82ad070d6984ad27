#!/usr/bin/env python3
"""Kills the game again and again while somebody buys, upgrades and equips rifles; each start goes on from what it finds.
In the end he owns and has paid the same as somebody who was never disturbed.

stopped_test.py <program>
"""
import json
import os
import random
import shutil
import subprocess
import sys
import tempfile
import time

KILLS = 24
PATIENCE = 120  # seconds; a figure of this test alone
RIFLES = {"Huntsman": 2, "Kestrel .338": 3, "Northwind": 4}  # their ids by name
PARTS = {"Barrel": "barrelUpgradeLvl", "Ammo": "ammoUpgradeLvl"}
HIGHEST = 6
RICH = {"rank": 1, "latestTier": 2, "items": [{"amount": amount} for amount in (0, 900000, 0, 900000)]}
COMPARED = ("ownedSniperRifles", "equipedWeapons", "softSpent", "hardSpent", "bountiesData", "itemsBackPack")


def start(program, folder, steps):
    with open(folder + "/journey.txt", "w", encoding="utf-8") as file:
        file.write("\n".join(steps))
    return subprocess.Popen([program, "--headless", "--size", "1280x720", "--data", folder, "--journey",
                             folder + "/journey.txt"])


def play(program, folder, steps):
    status = start(program, folder, steps).wait(PATIENCE)
    if status != 0:
        sys.exit(f"the game ended with status {status}")


def state_in(folder):
    """The saved state as it lies on the disk."""
    with open(folder + "/settings.json", encoding="utf-8") as file:
        return json.loads(json.loads(file.read().rpartition("\n#sum")[0])["PlayerState"])


def count_bought(folder):
    rifles = [state_in(folder)["ownedSniperRifles"][gun - 1] for gun in RIFLES.values()]
    return sum((rifle["status"] > 0) + sum(rifle[key]["level"] for key in PARTS.values()) for rifle in rifles)


def choose(rifle):
    return ["wheel 20 Rifles", f'press "{rifle}"']  # the list has moved to the one chosen before


def shopping(folder):
    """The steps that buy what is not bought yet."""
    state = state_in(folder)
    steps = [f'wait shown "Hunt" within {PATIENCE}', "wait hidden MainLoader", "press Armory", "wait 0.3"]
    for name, gun in RIFLES.items():
        rifle = state["ownedSniperRifles"][gun - 1]
        steps += choose(name)
        if rifle["status"] == 0:
            steps += ["press Soft/Button", 'press "OK"', "wait 0.3"]
        for part, key in PARTS.items():
            steps.append(f'press "{part}"')
            steps += ["press Hard/Button", 'press "OK"', "wait 0.3"] * (HIGHEST - rifle[key]["level"])
    return steps + choose("Huntsman") + ["call Menu/Armory:EquipButtonAction", "wait setting PlayerState.equipedWeapons.0 = 2"]


def kill_while_shopping(program, folder):
    before = count_bought(folder)
    game = start(program, folder, shopping(folder))
    try:
        end = time.monotonic() + PATIENCE
        is_early = random.random() < 0.25  # it may still be loading
        while not is_early and count_bought(folder) == before and game.poll() is None and time.monotonic() < end:
            time.sleep(0.002)
        time.sleep(random.uniform(0, 0.5))
    finally:
        game.kill()
        game.wait()
    if count_bought(folder) < before:
        sys.exit("something that was bought is gone")


def start_twice(program, folder):
    """Two programs would undo each other's progress."""
    first = start(program, folder, ["wait 100000"])
    try:
        time.sleep(3)
        second = subprocess.run([program, "--headless", "--data", folder], stderr=subprocess.PIPE, text=True,
                                timeout=PATIENCE)
    finally:
        first.kill()
        first.wait()
    if second.returncode == 0 or "already running" not in second.stderr:
        sys.exit("a second program plays with the same files")


def main():
    program = sys.argv[1]
    with tempfile.TemporaryDirectory() as top:
        calm, killed = top + "/calm", top + "/killed"
        os.mkdir(calm)
        with open(calm + "/rich.json", "w", encoding="utf-8") as file:
            json.dump({"PlayerState": RICH}, file)
        play(program, calm, ["saved rich.json", f"wait shown Menu within {PATIENCE}", "wait 3"])
        shutil.copytree(calm, killed)

        for _ in range(KILLS):
            kill_while_shopping(program, killed)
        print(count_bought(killed), "things bought when the last kill came")
        for folder in calm, killed:
            play(program, folder, shopping(folder))
        start_twice(program, calm)
        expected, found = state_in(calm), state_in(killed)
    for key in COMPARED:
        if found[key] != expected[key]:
            sys.exit(f"{key}: {found[key]}\ninstead of {expected[key]}")
    for item in 1, 3:  # diamonds and gold
        if found["items"][item] != expected["items"][item]:
            sys.exit(f"item {item}: {found['items'][item]} instead of {expected['items'][item]}")


main()
