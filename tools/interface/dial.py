"""Draws the two wheels of the zoom's dial as they turn: dial/grip-0 to 7 and dial/scale-0 to 7, seen from the edge.

The last picture leads to the first: by then each notch stands where the next one was. draw(FOLDER) writes all.
"""
import math

PICTURES, NOTCHES = 8, 20  # notches on the half that is seen
HEIGHT = 340


def at(part):  # of the way round the half that is seen, from the top
    return HEIGHT / 2 * (1 - math.cos(math.pi * part))


def shade(dark, light, part):  # the wheel's middle is lit
    amount = math.sin(math.pi * part) ** 0.8
    return "".join(f"{round(low + (high - low) * amount):02X}" for low, high in zip(dark, light))


def band(left, width, begin, end, dark, light):
    begin, end = max(begin, 0), min(end, 1)
    if begin >= end: return ""
    colour = shade(dark, light, (begin + end) / 2)
    return f'<path fill="#{colour}" d="M{left} {at(begin):.2f}h{width}V{at(end):.2f}h-{width}z"/>'


def wheel(width, picture, notch):
    ground = "".join(band(0, width, i / 40, (i + 1.1) / 40, (8, 12, 16), (48, 60, 70)) for i in range(40))
    return ground + "".join(notch((i - picture / PICTURES) / NOTCHES) for i in range(NOTCHES + 1))


def grip(picture):  # ribs, each with a lit upper edge
    return wheel(44, picture, lambda begin: band(0, 44, begin, begin + 0.6 / NOTCHES, (20, 27, 33), (122, 140, 152))
                 + band(0, 44, begin, begin + 0.16 / NOTCHES, (40, 50, 58), (214, 226, 234)))


def scale(picture):
    return wheel(22, picture, lambda begin: band(5, 12, begin, begin + 0.2 / NOTCHES, (70, 50, 20), (242, 168, 59)))


def draw(folder):
    folder.mkdir(parents=True, exist_ok=True)
    files = []
    for name, width, wheel_at in (("grip", 44, grip), ("scale", 22, scale)):
        for picture in range(PICTURES):
            files.append(folder / f"{name}-{picture}.svg")
            files[-1].write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{HEIGHT}" '
                                 f'viewBox="0 0 {width} {HEIGHT}">{wheel_at(picture)}</svg>')
    return files
