#!/usr/bin/env python3
"""Starts the game in a real window: something must be seen in it, and closing must end it well.

window_test.py <program>
"""
import os
import signal
import subprocess
import sys
import tempfile
import time

PATIENCE = 300  # seconds; a figure of this test alone


def wait_until(condition, what):
    end = time.monotonic() + PATIENCE
    while not condition():
        if time.monotonic() > end:
            sys.exit(f"{what}: not within {PATIENCE} seconds")
        time.sleep(0.05)


def main():
    program = sys.argv[1]
    with tempfile.TemporaryDirectory() as folder:
        reading, writing = os.pipe()
        server = subprocess.Popen(
            ["Xvfb", "-displayfd", str(writing), "-screen", "0", "800x600x24", "-fbdir", folder, "-nolisten", "tcp"],
            pass_fds=[writing], stderr=subprocess.DEVNULL)
        game = None
        try:
            display = ":" + os.read(reading, 20).decode().strip()
            game = subprocess.Popen(
                [program, "--size", "640x360", "--data", folder + "/data", "--journey", "tests/window/stay.txt"],
                env={**os.environ, "DISPLAY": display, "SDL_VIDEODRIVER": "x11"},
                preexec_fn=lambda: signal.signal(signal.SIGHUP, signal.SIG_DFL))

            def is_something_seen():
                if game.poll() is not None:
                    sys.exit(f"the game ended with status {game.returncode}")
                with open(folder + "/Xvfb_screen0", "rb") as screen:
                    middle = 800 * 4 * 300
                    return any(screen.read()[-middle - 800 * 4:-middle])

            wait_until(is_something_seen, "a picture in the window")
            game.send_signal(signal.SIGHUP)  # its terminal was closed: as when the desktop wants it to end
            wait_until(lambda: game.poll() is not None, "the end of the game")
            if game.returncode != 0:
                sys.exit(f"closed, the game ended with status {game.returncode}")
        finally:
            for process in (game, server):
                if process and process.poll() is None:
                    process.kill()
                    process.wait()


main()
