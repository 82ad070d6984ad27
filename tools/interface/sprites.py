#!/usr/bin/env python3
"""Draws icons and parts (SVG) onto one picture, and lists where each stands.

sprites.py ASSETS OUT reads ASSETS/icons/*.svg and ASSETS/parts/*.svg and writes OUT/sprites.png and OUT/sprites.yaml.
A drawing with data-borders="16" (or left bottom right top) keeps its borders when a sliced image stretches it.
"""
import re
import subprocess
import sys
from pathlib import Path

WIDTH, GAP = 2048, 2
PIXELS_A_UNIT = {"icons": 2, "parts": 3}  # enough for the largest screens; they are made smaller when shown

assets, out = Path(sys.argv[1]), Path(sys.argv[2])


def attribute(svg, name):
    found = re.search(rf'<svg[^>]*\s{name}="([^"]*)"', svg)
    return found and found.group(1)


drawings = []
for folder, scale in PIXELS_A_UNIT.items():
    for file in sorted((assets / folder).glob("*.svg")):
        svg = re.sub(r"<\?xml.*?\?>|<!--.*?-->", "", file.read_text(), flags=re.S).strip()
        box = attribute(svg, "viewBox")
        if not box:
            sys.exit(f"{file}: the drawing needs a viewBox")
        width, height = (float(attribute(svg, name) or side) for name, side in zip(("width", "height"), box.split()[2:]))
        borders = [float(part) for part in (attribute(svg, "data-borders") or "0").split()]
        borders = borders * 4 if len(borders) == 1 else borders
        drawings.append((f"{folder}/{file.stem}", svg, width, height, borders, scale))

drawings.sort(key=lambda drawing: (-drawing[3] * drawing[5], drawing[0]))  # rows of like height
x = y = row = 0
sheet, index = [], []
for number, (name, svg, width, height, borders, scale) in enumerate(drawings):
    wide, high = round(width * scale), round(height * scale)
    if x + wide > WIDTH:
        x, y, row = 0, y + row + GAP, 0
    svg = re.sub(r'\b(id="|url\(#|href="#)', rf"\g<1>d{number}-", svg)  # names must not clash on the sheet
    svg = re.sub(r'(<svg[^>]*?)\s(width|height)="[^"]*"', r"\1", re.sub(r'(<svg[^>]*?)\s(width|height)="[^"]*"', r"\1", svg))
    sheet.append(svg.replace("<svg", f'<svg x="{x}" y="{y}" width="{wide}" height="{high}"', 1))
    index.append(f"{name}: {{at: [{x}, {y}], pixels: [{wide}, {high}], size: [{width:g}, {height:g}], "
                 f"borders: [{', '.join(f'{border:g}' for border in borders)}]}}\n")
    x, row = x + wide + GAP, max(row, high)

whole = f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{y + row}">{"".join(sheet)}</svg>'
out.mkdir(parents=True, exist_ok=True)
subprocess.run(["rsvg-convert", "--unlimited", "-o", str(out / "sprites.png")], input=whole.encode(), check=True)
(out / "sprites.yaml").write_text("# Left, bottom, right and top borders.\n" + "".join(sorted(index)))
