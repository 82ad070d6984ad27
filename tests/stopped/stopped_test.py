#!/usr/bin/env python3
"""Kills the game again and again while somebody buys, upgrades and equips rifles; each start goes on from what it
finds. In the end he owns and has paid the same as somebody who was never disturbed. So it goes while he opens crates
and buys tags for money: what was opened is in his bags, and what was paid comes once. What a service gives him comes
once too.

stopped_test.py <program>
"""
import json
import os
import random
import shutil
import sqlite3
import subprocess
import sys
import tempfile
import time

KILLS = 24
PATIENCE = 600  # seconds; a figure of this test alone
RIFLES = {"Huntsman": 2, "Kestrel .338": 3, "Northwind": 4}  # their ids by name
PARTS = {"Barrel": "barrelUpgradeLvl", "Ammo": "ammoUpgradeLvl"}
HIGHEST = 6
with open("tests/journeys/parts/experienced-hunter.json", encoding="utf-8") as hunter:
    PAST_THE_LESSON = json.load(hunter)["PlayerState"]["tutorialProgress"]
RICH = {"rank": 1, "latestTier": 2, "tutorialProgress": PAST_THE_LESSON,
        "items": [{"amount": amount} for amount in (0, 900000, 0, 900000)]}
CRATE, ADDONS, GOLD = 35, 4, (7200, 10900)  # what each one holds
TAGS = 2300  # in one pack
COMPARED = ("ownedSniperRifles", "equipedWeapons", "softSpent", "hardSpent", "bountiesData", "itemsBackPack")


def start(program, folder, steps, *options):
    with open(folder + "/journey.txt", "w", encoding="utf-8") as file:
        file.write("\n".join(steps))
    return subprocess.Popen([program, "--headless", "--size", "1280x720", "--data", folder, "--journey",
                             folder + "/journey.txt", *options])


def play(program, folder, steps, *options):
    status = start(program, folder, steps, *options).wait(PATIENCE)
    if status != 0:
        sys.exit(f"the game ended with status {status}")


def settings_in(folder):
    """All that is saved, as it lies on the disk."""
    with open(folder + "/settings.json", encoding="utf-8") as file:
        return json.loads(file.read().rpartition("\n#sum")[0])


def state_in(folder):
    return json.loads(settings_in(folder)["PlayerState"])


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
    return steps + choose("Huntsman") + ["call Menu/Armory:EquipButtonAction",
                                         "wait setting PlayerState.equipedWeapons.0 = 2"]


def kill_once_changed(game, count):
    """Somewhere in the half second after the next thing was counted."""
    before = count()
    try:
        end = time.monotonic() + PATIENCE
        is_early = random.random() < 0.25  # it may still be loading
        while not is_early and count() == before and game.poll() is None and time.monotonic() < end:
            time.sleep(0.002)
        time.sleep(random.uniform(0, 0.5))
    finally:
        game.kill()
        game.wait()


def kill_while_shopping(program, folder):
    before = count_bought(folder)
    kill_once_changed(start(program, folder, shopping(folder)), lambda: count_bought(folder))
    if count_bought(folder) < before:
        sys.exit("something that was bought is gone")


def kill_while_opening(program, folder, crates):
    steps = [f"wait shown SpecialPack within {PATIENCE}", "wait hidden MainLoader", "key escape",
             "wait hidden SpecialPack", "press Shop", "wait 0.5"]
    steps += ['press "Tags"', "wait 0.4", "press ShopCard#3/Buy", 'press "OK"', 'press "Crates"', "wait 0.4",
              "press ShopCard#5/Open", "press Skip", "press Claim", "wait hidden LootboxWindow", "wait 0.5"] * 20
    kill_once_changed(start(program, folder, steps, "--store", "test"),
                      lambda: state_in(folder)["itemsBackPack"]["lootboxes"])
    check_crates(folder, crates)


def check_crates(folder, crates):
    """Gives how many were opened."""
    saved, state = settings_in(folder), state_in(folder)
    opened = crates - state["itemsBackPack"]["lootboxes"][0]["amount"]
    addons, gold = len(state["itemsBackPack"]["ownedAddons"]), state["items"][3]["amount"]
    if addons != ADDONS * opened or not GOLD[0] * opened <= gold <= GOLD[1] * opened:
        sys.exit(f"{opened} crates gave {addons} addons and {gold} gold")
    tags, credited = state["items"][25]["amount"], len(saved.get("CreditedPurchases", "").split())
    if tags != TAGS * credited:
        sys.exit(f"{credited} packs gave {tags} tags")
    return opened


def open_crates(program, folder):
    crates = 1000
    os.mkdir(folder)
    with open(folder + "/owner.json", "w", encoding="utf-8") as file:
        json.dump({"PlayerState": {"rank": 50, "latestTier": 2, "items": [{"amount": 0}] * 26,  # up to the tags
                                   "tutorialProgress": PAST_THE_LESSON,
                                   "itemsBackPack": {"lootboxes": [{"id": CRATE, "amount": crates}]}}}, file)
    play(program, folder, ["saved owner.json", f"wait shown Menu within {PATIENCE}", "wait 3"])
    for _ in range(KILLS // 2):
        kill_while_opening(program, folder, crates)
    play(program, folder, [f"wait shown Menu within {PATIENCE}", "wait 3"], "--store", "test")
    opened, saved = check_crates(folder, crates), settings_in(folder)
    if saved["TestStoreCount"] != len(saved["CreditedPurchases"].split()):
        sys.exit("something that was paid never came")
    print(opened, "crates and", saved["TestStoreCount"], "packs when the last kill came")


def be_given(program, folder):
    """What the service gives once: the prizes of a board and of a season, a match's pay. Whoever is stopped before the
    answer came has it after the next start, and has it once."""
    day = 1700000000 // 86400  # simulated time begins there
    arrive = [f"wait shown Menu within {PATIENCE}", "wait hidden MainLoader", "wait 3"]
    os.mkdir(folder)
    with open(folder + "/owner.json", "w", encoding="utf-8") as file:
        json.dump({"PlayerState": {**RICH, "guestPlayer": True}}, file)
    play(program, folder, ["saved owner.json", *arrive])
    with sqlite3.connect(folder + "/accounts.db") as accounts:
        accounts.execute("INSERT INTO scores SELECT 'survival_tier1_1d', ?, id, 999999, 1, 0 FROM accounts", [day - 1])
        accounts.execute("INSERT INTO seasons SELECT ?, id, 'DE', 500, 500, 9, 0, 0 FROM accounts",
                         [(day - 4) // 7 - 1])
    accounts.close()
    for gift, steps in {
            "a board's prize": ["call Main:OpenPopup(SurvivalLeaderboardRewards)", "wait 1", "press Map1/Claim"],
            "a season's prize": ["call Main:OpenPane(PvPArena)", "wait 2", "press PvPLeaderboardRewards/Window/Claim"],
            "a match's pay": ["placed 1 shown"]}.items():
        amounts = []
        for number in range(1 + KILLS // 8):  # the first is left alone
            copy = f"{folder}/{gift}{number}"
            shutil.copytree(folder, copy,
                            ignore=lambda top, names: [name for name in names if os.path.isdir(f"{top}/{name}")])
            game = start(program, copy, [*arrive, *steps, "wait 5"])
            if number > 0:
                wait_for_answer(game, copy)
                game.kill()
            if game.wait(PATIENCE) != 0 and number == 0:
                sys.exit(f"{gift} can't be had")
            play(program, copy, [*arrive, "wait 3"])
            amounts.append([item["amount"] for item in state_in(copy)["items"]])
        before = [item["amount"] for item in state_in(folder)["items"]]
        if amounts[0] == before or amounts != amounts[:1] * len(amounts):
            sys.exit(f"{gift}: {amounts}")


def wait_for_answer(game, folder):
    """Until the service has given something out."""
    accounts = sqlite3.connect(folder + "/accounts.db", timeout=0.05)
    while game.poll() is None:
        try:
            if accounts.execute("SELECT COUNT(*) FROM answers").fetchone()[0]:
                break
        except sqlite3.OperationalError:
            time.sleep(0.001)
    accounts.close()


def start_twice(program, folder):
    """Two programs would undo each other's progress."""
    first = start(program, folder, ["picture started", "wait 100000"], "--pictures", folder)
    try:
        end = time.monotonic() + PATIENCE
        while not os.path.exists(folder + "/started.png") and time.monotonic() < end:
            time.sleep(0.05)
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
        open_crates(program, top + "/crates")
        be_given(program, top + "/gifts")
        expected, found = state_in(calm), state_in(killed)
    for key in COMPARED:
        if found[key] != expected[key]:
            sys.exit(f"{key}: {found[key]}\ninstead of {expected[key]}")
    for item in 1, 3:  # diamonds and gold
        if found["items"][item] != expected["items"][item]:
            sys.exit(f"item {item}: {found['items'][item]} instead of {expected['items'][item]}")


main()
