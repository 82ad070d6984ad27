#!/usr/bin/env python3
"""Draws icons, parts (SVG), goods (goods.py), signs of the arena (signs.py), slots with their perks (slots.py) and the
zoom's dial (dial.py) as pictures, and lists their sizes.

sprites.py ASSETS FLAGS OUT reads ASSETS/icons/*.svg, ASSETS/parts/*.svg and the flags FLAGS/*.svg, and writes
OUT/sprites/<folder>/<name>.png and OUT/sprites.yaml. A drawing with data-borders="16" (or left bottom right top) keeps
them when a sliced image stretches it.
"""
import ctypes
import re
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

import dial
import goods
import signs
import slots

# Enough for the largest screens; they are made smaller when shown.
PIXELS_A_UNIT = {"icons": 2, "parts": 3, "goods": 3, "leagues": 3, "ranks": 3, "flags": 3, "dial": 2,
                 "slots": 3, "perks": 3}

assets, flags, out = map(Path, sys.argv[1:])

library = ctypes.CDLL("librsvg-2.so.2")  # a program for each of 500 drawings would take longer to start than to draw


def call(name, *arguments, gives=ctypes.c_void_p):
    function = getattr(library, name)
    function.restype = gives
    return function(*arguments)


def paint(file, width, height, picture):
    place = (ctypes.c_double * 4)(0, 0, width, height)
    drawing = ctypes.c_void_p(call("rsvg_handle_new_from_file", bytes(file), None))
    surface = ctypes.c_void_p(call("cairo_image_surface_create", 0, width, height))
    brush = ctypes.c_void_p(call("cairo_create", surface))
    if not drawing or not call("rsvg_handle_render_document", drawing, brush, place, None, gives=ctypes.c_int):
        sys.exit(f"{file}: this is no drawing")
    if call("cairo_surface_write_to_png", surface, bytes(picture), gives=ctypes.c_int):
        sys.exit(f"{picture} can't be written")


def draw(file):
    head = re.search(r"<svg[^>]*>", file.read_text())
    attributes = dict(re.findall(r'([\w-]+)="([^"]*)"', head[0] if head else ""))
    if "viewBox" not in attributes:
        sys.exit(f"{file}: the drawing needs a viewBox")
    size = [float(attributes.get(name, side))
            for name, side in zip(("width", "height"), attributes["viewBox"].split()[2:])]
    borders = [float(part) for part in attributes.get("data-borders", "0").split()]
    name = f"{file.parent.name}/{file.stem}"
    width, height = (round(side * PIXELS_A_UNIT[file.parent.name]) for side in size)
    picture = out / "sprites" / f"{name}.png"
    picture.parent.mkdir(parents=True, exist_ok=True)
    paint(file, width, height, picture)
    numbers = lambda values: ", ".join(f"{value:g}" for value in values)
    return f"{name}: {{size: [{numbers(size)}], borders: [{numbers(borders * 4 if len(borders) == 1 else borders)}]}}\n"


files = [file for folder in PIXELS_A_UNIT for file in sorted((assets / folder).glob("*.svg"))]
files += goods.draw(out / "goods") + signs.draw(out / "signs", flags) + dial.draw(out / "dial")
files += slots.draw(out / "slots", assets / "icons")
with ThreadPoolExecutor() as pool:
    index = list(pool.map(draw, files))
drawn = {f"{file.parent.name}/{file.stem}" for file in files}
for picture in (out / "sprites").glob("*/*.png"):
    if f"{picture.parent.name}/{picture.stem}" not in drawn:
        picture.unlink()
(out / "sprites.yaml").write_text("# Borders: left, bottom, right, top.\n" + "".join(index))
