#!/usr/bin/env python3
"""Whole programs meet where vantor-rooms runs and play a match over a network that delays and loses packets, falls
silent, or takes one of them away for good. All who stay agree on the points; who is out is told so and keeps what he
had. A liar wins nothing.

rooms_test.py <game> <rooms> <liar>          a few cases, as a test
rooms_test.py <game> <rooms> <liar> --all    all of them, with two and with four players (5 minutes), as a table
"""
import concurrent.futures
import heapq
import os
import random
import re
import select
import socket
import subprocess
import sys
import tempfile
import threading
import time

PATIENCE = 300  # seconds; a figure of this test alone
MATCH = 20      # seconds
MEETING = 12    # seconds in which the others must come; players wait for 4, where a bad network often keeps them apart
MOST_BY_LYING = 5 * MATCH + 30  # points: as if it hit a head each second, and killed once
# On a busy computer or a bad network: tried again.
TOO_LATE = "somebody came when the match had begun"
BEGIN = ["saved tests/journeys/parts/crates.json", "wait shown Menu within 60", "wait hidden MainLoader",
         f"match {MATCH} {MEETING}",
         "wait shown PvPLoader within 60"]
PLAY = ["wait Match.Level.phase = Match within 150", "wait 2", "points"]
END = ["win 80", "wait Match.Level.phase = Result", "points", "press Buttons/Continue",
       "wait shown Menu within 60"]
OUT = ['wait shown "Connection lost" within 120', 'press "OK"', "wait shown Menu within 60", "wait 1",
       "expect setting PlayerState.items.1.amount = 150",
       "expect setting PlayerState.pvpLootboxes.pvpLootboxSlots.0.state = 3"]

PERFECT, FAIR, BAD = (0, 0), (0.1, 0.02), (0.25, 0.2)  # seconds each way, share that is lost
SILENCE, GONE = 5, 1e9  # seconds
CASES = {  # the network; who falls silent for how long once the match is on: 0 is the room's master
    "perfect": (PERFECT, None, 0),
    "100 ms, 2 % lost": (FAIR, None, 0),
    "250 ms, 20 % lost": (BAD, None, 0),
    "one silent for 5 s": (PERFECT, 1, SILENCE),
    "the master gone": (PERFECT, 0, GONE),
    "another one gone": (PERFECT, -1, GONE),
    "against a liar, as its master": (PERFECT, None, 0),
    "against a liar, as its guest": (PERFECT, None, 0),
}
AS_TEST = [("250 ms, 20 % lost", 2), ("one silent for 5 s", 2), ("the master gone", 3),
           ("against a liar, as its master", 1), ("against a liar, as its guest", 1)]


class Relay(threading.Thread):
    """The way of one player to the server."""

    def __init__(self, server, network, seed):
        super().__init__(daemon=True)
        self.server, (self.delay, self.loss), self.chance = ("127.0.0.1", server), network, random.Random(seed)
        self.inside, self.outside = (socket.socket(socket.AF_INET, socket.SOCK_DGRAM) for _ in range(2))
        for side in (self.inside, self.outside):
            side.bind(("127.0.0.1", 0))
        self.port, self.player, self.silent_until, self.ends = self.inside.getsockname()[1], None, 0, False

    def run(self):
        under_way, count = [], 0
        while not self.ends:
            wait = max(0, min(0.02, under_way[0][0] - time.monotonic())) if under_way else 0.02
            for side in select.select([self.inside, self.outside], [], [], wait)[0]:
                try:
                    packet, sender = side.recvfrom(65536)
                except OSError:
                    continue  # the other end is closed
                if side is self.inside:
                    self.player = sender
                now = time.monotonic()
                if now > self.silent_until and self.chance.random() >= self.loss:
                    heapq.heappush(under_way,
                                   (now + self.delay * self.chance.uniform(1, 1.3), count := count + 1, side, packet))
            while under_way and under_way[0][0] <= time.monotonic():
                _, _, side, packet = heapq.heappop(under_way)
                if side is self.inside:
                    self.outside.sendto(packet, self.server)
                elif self.player:
                    self.inside.sendto(packet, self.player)


class Player(threading.Thread):
    """Runs the game and reads what it writes."""

    def __init__(self, game, folder, number, relay, steps):
        super().__init__(daemon=True)
        path = f"{folder}/{number}.txt"
        with open(path, "w", encoding="utf-8") as file:
            file.write("\n".join(steps).replace("saved tests", f"saved {os.getcwd()}/tests"))
        self.begins, self.relay, self.said = time.monotonic(), relay, []
        self.process = subprocess.Popen(
            [game, "--headless", "--real-time", "--size", "320x180", "--data", f"{folder}/{number}",
             "--rooms", f"127.0.0.1:{relay.port}", "--journey", path], stderr=subprocess.PIPE, text=True)
        self.start()

    def run(self):
        for line in self.process.stderr:
            self.said.append((time.monotonic(), line.strip()))

    def points(self):
        return [(at, line) for at, line in self.said if line.startswith("match:")]


def play(name, count, game, rooms, liar):
    """What went wrong, or how the match ended; and the seconds from the first one's start to play."""
    network, lost, silence = CASES[name]
    lost = lost % count if lost is not None else None
    with tempfile.TemporaryDirectory() as folder:
        server = subprocess.Popen([rooms, "--port", "0"], stdout=subprocess.PIPE, text=True)
        port = int(re.search(r":(\d+)", server.stdout.readline())[1])
        players, relays, liars = [], [], []
        try:
            if "guest" in name:
                liars.append(subprocess.Popen([liar, f"127.0.0.1:{port}", str(count)]))
                time.sleep(1)
            for number in range(count):
                relays.append(Relay(port, network, number))
                relays[-1].start()
                leaves = number == lost and silence == GONE
                players.append(Player(game, folder, number, relays[-1], BEGIN + PLAY + (OUT if leaves else END)))
                time.sleep(0.5)  # so that the first one is the master
            if "as its master" in name:
                liars.append(subprocess.Popen([liar, f"127.0.0.1:{port}", "0"]))
            until, is_closing = time.monotonic() + PATIENCE, False
            while any(player.process.poll() is None for player in players) and time.monotonic() < until:
                time.sleep(0.1)
                if lost is not None and players[lost].points():
                    relays[lost].silent_until = time.monotonic() + silence
                    lost = None
                if not is_closing and all(player.points() for player in players):
                    is_closing = True
                    server.terminate()  # it still sees the match to its end
            for process in liars:
                process.terminate()
            server.wait(60)
        except subprocess.TimeoutExpired:
            return False, "vantor-rooms doesn't end"
        finally:
            for relay in relays:
                relay.ends = True
            for process in [player.process for player in players] + liars + [server]:
                if process.poll() is None:
                    process.kill()
                    process.wait()
    for player in players:
        player.join()
        if player.process.returncode != 0:
            said = " | ".join(line for _, line in player.said)
            return False, f"a game ended with status {player.process.returncode}: {said}"
    results = [player.points()[-1][1] for player in players if len(player.points()) == 2]
    everybody = range(1, count + ("liar" in name) + 1)  # who leaves and comes again has another number
    if any(f" {number} has" not in result for result in results for number in everybody):
        return False, TOO_LATE
    if len(results) < count - (silence == GONE) or len(set(results)) != 1:
        return False, f"they don't agree: {results}"
    if "liar" in name:
        found = re.search(rf" {1 if 'guest' in name else count + 1} has (\d+)", results[0])
        if int(found[1]) > MOST_BY_LYING:
            return False, f"the liar has {found[1]}: {results[0]}"
    return True, f"{players[-1].points()[0][0] - players[0].begins:.0f} s to play; {results[0]}"


def play_in_time(case, programs):
    tries = (play(*case, *programs) for _ in range(3))
    return next((result for result in tries if result[1] != TOO_LATE), (False, TOO_LATE))


def main():
    programs = sys.argv[1:4]
    cases = AS_TEST
    if "--all" in sys.argv:
        cases = [(name, count) for name in CASES for count in ((1, 3) if "liar" in name else (2, 4))]
    failures = 0
    with concurrent.futures.ThreadPoolExecutor(5) as side_by_side:
        results = side_by_side.map(lambda case: play_in_time(case, programs), cases)
        for (name, count), (is_good, told) in zip(cases, results):
            failures += not is_good
            print(f"{name} | {count} players | {'good' if is_good else 'FAILED'} | {told}", flush=True)
    sys.exit(failures > 0)


main()
