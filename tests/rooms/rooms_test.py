#!/usr/bin/env python3
"""Several players meet where vantor-rooms runs and play a match, also when one of them vanishes on the way: all who stay
see it to its end and agree on the points.

rooms_test.py <game> <rooms>
"""
import os
import subprocess
import sys
import tempfile
import time

PATIENCE = 240  # seconds; a figure of this test alone
BEGIN = ["saved tests/journeys/parts/veteran.json", "wait shown Menu within 60", "wait hidden MainLoader", "match 20"]
LOADING = ["wait shown PvPLoader within 60", "wait 1"]
PLAY = ["wait Match.GameController.phase = Match within 120", "wait 2"]
END = ["win 80", "wait 1", "points", "press Buttons/Continue", "wait shown Menu within 60"]
CASES = {  # how many play, and how far the first one, who is the room's master, comes
    "all stay": (2, None),
    "one vanishes while the match loads": (3, BEGIN + LOADING),
    "one vanishes while it is played": (3, BEGIN + LOADING + PLAY),
}


def start(program, folder, number, address, steps):
    path = f"{folder}/{number}.txt"
    with open(path, "w", encoding="utf-8") as file:
        file.write("\n".join(steps).replace("saved tests", f"saved {os.getcwd()}/tests"))
    return subprocess.Popen([program, "--headless", "--real-time", "--size", "320x180", "--data", f"{folder}/{number}",
                             "--rooms", address, "--journey", path], stderr=subprocess.PIPE, text=True)


def play(case, game, rooms):
    count, leaves = CASES[case]
    with tempfile.TemporaryDirectory() as folder:
        server = subprocess.Popen([rooms, "--port", "0"], stdout=subprocess.PIPE, text=True)
        players = []
        try:
            address = server.stdout.readline().split()[-1].replace("HOST", "127.0.0.1")
            for number in range(count):
                steps = leaves if leaves and number == 0 else BEGIN + LOADING + PLAY + END
                players.append(start(game, folder, number, address, steps))
                time.sleep(0.5)  # so that the first one is the master
            heard = [player.communicate(timeout=PATIENCE)[1] for player in players]
        finally:
            for process in (*players, server):
                if process.poll() is None:
                    process.kill()
                    process.wait()
    for player, said in zip(players, heard):
        if player.returncode != 0:
            sys.exit(f"{case}: a game ended with status {player.returncode}\n{said}")
    results = [[line for line in said.splitlines() if line.startswith("match:")] for said in heard[bool(leaves):]]
    if not results[0] or any(result != results[0] for result in results):
        sys.exit(f"{case}: they don't agree: {results}")
    print(f"{case}: {results[0][0]}")


for name in CASES:
    play(name, *sys.argv[1:])
