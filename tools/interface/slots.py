"""Draws what slots are made of: a ground, a picture and a frame in front of both.

slots/addon and slots/frame-1 to 5: the frame takes the colour of the addon's quality, and grows richer with it.
slots/<permanent, temporary, any>-0 to 3: the grounds of perks in four bands of levels, slots/<the same> their frames.
slots/lock, next, empty: what stands in a slot that holds nothing.
perks/<type>-0 to 3: the sign of each perk (icons/perk-<type>), cast in the metal of its band.
draw(FOLDER, ICONS) writes a drawing for each.
"""
import math
import re
from pathlib import Path

PLATE = "M12 0H88V76L76 88H0V12z"
# shade, body, light of a band's ground; shade and light of its metal
BANDS = [("14301F", "2F6B45", "63B37F", "A9BDB0", "F6FBF7"), ("10263F", "265A92", "5FA6E4", "93BFE6", "F4FAFF"),
         ("27123C", "623093", "B07BE4", "C49BEA", "FBF5FF"), ("3A2106", "9A5E12", "F0B445", "F0A93A", "FFF6DA")]
KINDS = ("permanent", "temporary", "any")


def ring(outer, inner):  # between two plates that lie so far inside the slot
    def plate(inset, cut):
        return (f"M{inset + cut} {inset}H{88 - inset}V{88 - inset - cut}L{88 - inset - cut} {88 - inset}"
                f"H{inset}V{inset + cut}z")
    return plate(outer, 12 - outer * 0.59) + plate(inner, 12 - inner * 0.59)


def polygon(sides, radius, turn=0.0, x=44.0, y=44.0):
    return [(x + radius * math.sin(math.tau * (i + turn) / sides), y - radius * math.cos(math.tau * (i + turn) / sides))
            for i in range(sides)]


def way(points):
    return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in points) + "z"


def ground(shade, body, light):
    return (f'<radialGradient id="g" cx=".5" cy=".42" r=".72"><stop stop-color="#{light}"/>'
            f'<stop offset=".38" stop-color="#{body}"/><stop offset="1" stop-color="#{shade}"/></radialGradient>'
            f'<path fill="url(#g)" d="{PLATE}"/>')


def addon_ground():
    lines = "".join(f"M{x} 88L{x + 88} 0" for x in range(-80, 88, 11))
    return (f'{ground("18222A", "4A5F6D", "A9BCC8")}<clipPath id="c"><path d="{PLATE}"/></clipPath>'
            f'<path clip-path="url(#c)" stroke="#fff" stroke-opacity=".05" stroke-width="4" d="{lines}"/>')


def addon_frame(quality):  # white: it takes a colour
    parts = f'<path fill="#fff" fill-rule="evenodd" d="{ring(0, 3 + 0.4 * quality)}"/>'
    if quality >= 2:  # plates in the cut corners
        parts += '<path fill="#fff" d="M0 12L12 0H24L0 24zM88 76L76 88H64L88 64z"/>'
    if quality >= 3:  # and in the others
        parts += '<path fill="#fff" d="M88 0V17L71 0zM0 88V71L17 88z"/>'
    if quality >= 4:  # a clasp below and above
        parts += '<path fill="#fff" d="M26 88L33 79H55L62 88zM26 0L33 9H55L62 0z"/>'
    if quality >= 5:  # which holds a stone, and claws at the sides
        parts += ('<path fill="#fff" d="M0 34L11 44 0 54zM88 34L77 44 88 54z"/>'
                  '<path fill="#000" fill-opacity=".55" d="M44 79.500L50 84 44 88 38 84zM44 0L50 4 44 8.500 38 4z"/>')
    inner = ring(2.6 + 0.4 * quality, 3.6 + 0.4 * quality)
    return parts + f'<path fill="#000" fill-opacity=".3" fill-rule="evenodd" d="{inner}"/>'


def random_frame():  # of a quality that nobody knows yet
    stops = "".join(f'<stop offset="{i / 4}" stop-color="#{colour}"/>'
                    for i, colour in enumerate(("9AA7B0", "62B35B", "4A90D9", "A25BD6", "E8A33D")))
    return (f'<linearGradient id="g" x1="0" y1="0" x2="1" y2="1">{stops}</linearGradient>'
            f'<path fill="url(#g)" fill-rule="evenodd" d="{ring(0, 4.5)}"/>')


def perk_ground(kind, band):
    shade, body, light, *_ = BANDS[band]
    if kind == "any":
        shade, body, light = ("12181E", "33424E", "7C909E") if band == 0 else (shade, body, light)
    parts = f'{ground(shade, body, light)}<clipPath id="c"><path d="{PLATE}"/></clipPath><g clip-path="url(#c)">'
    if kind == "permanent":  # a cut stone: the higher its band, the more facets
        sides = 6 + 2 * band
        outer, inner = polygon(sides, 70), polygon(sides, 34, 0.5)
        for i in range(sides):
            facet = [outer[i], outer[(i + 1) % sides], inner[i]]
            parts += f'<path fill="#{("fff", "000")[i % 2]}" fill-opacity="{(0.10, 0.16)[i % 2]}" d="{way(facet)}"/>'
        parts += f'<path stroke="#{light}" stroke-opacity=".7" stroke-width="1.5" d="{way(inner)}"/>'
    elif kind == "temporary":  # a dial, in the shade where its time may stand
        parts += f'<circle cx="44" cy="44" r="35" stroke="#000" stroke-opacity=".3" stroke-width="9"/>'
        for i in range(12 * (band + 1)):
            a, long = math.tau * i / (12 * (band + 1)), 7 if i % (band + 1) == 0 else 3.5
            parts += (f'<path stroke="#{light}" stroke-width="2" d="M{44 + 38.5 * math.sin(a):.1f} '
                      f'{44 - 38.5 * math.cos(a):.1f}L{44 + (38.5 - long) * math.sin(a):.1f} '
                      f'{44 - (38.5 - long) * math.cos(a):.1f}"/>')
        parts += ('<linearGradient id="f" x1="0" y1="0" x2="0" y2="1"><stop offset=".55" stop-opacity="0"/>'
                  f'<stop offset=".85" stop-opacity=".75"/></linearGradient><path fill="url(#f)" d="{PLATE}"/>')
    else:  # waves from the middle
        for i in range(2 + band):
            parts += (f'<path stroke="#{light}" stroke-opacity="{0.5 - 0.08 * i:.2f}" stroke-width="2.500" '
                      f'd="{way(polygon(4, 24 + 12 * i))}"/>')
    return parts + "</g>"


def perk_frame(kind):
    steel = ('<linearGradient id="s" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#F4F8FA"/>'
             '<stop offset="1" stop-color="#7E909C"/></linearGradient>')
    if kind == "permanent":  # riveted for good
        rivets = "".join(f'<circle cx="{x}" cy="{y}" r="2.300" fill="#26323B"/>' for x, y in ((81, 7), (7, 81)))
        return (f'{steel}<path fill="url(#s)" fill-rule="evenodd" d="{ring(0, 4)}"/>'
                '<path fill="url(#s)" d="M88 0V19L69 0zM0 88V69L19 88zM0 12L12 0H20L0 20zM88 76L76 88H68L88 68z"/>'
                f'{rivets}')
    if kind == "temporary":  # a strap, and a clock in its corner
        seam = ring(2.5, 2.5).split("z")[0]
        return (f'<path fill="#5A3A12" fill-rule="evenodd" d="{ring(0, 5)}"/>'
                f'<path stroke="#FFC468" stroke-width="1.800" stroke-dasharray="5 3.500" d="{seam}z"/>'
                '<circle cx="76" cy="12" r="11" fill="#F2A83B"/><circle cx="76" cy="12" r="7.500" fill="#22160B"/>'
                '<path stroke="#FFE0A0" stroke-width="2.200" stroke-linecap="round" d="M76 7.500V12L79 14"/>')
    return (f'{steel}<path fill="url(#s)" fill-opacity=".75" fill-rule="evenodd" d="{ring(0, 2.4)}"/>'
            '<path fill="url(#s)" d="M38 0H50L44 6zM38 88H50L44 82zM0 38V50L6 44zM88 38V50L82 44z"/>')


def cast(icon, shade, light):  # a 64 x 64 icon of white lines, in metal
    head, inside = re.search(r"<svg([^>]*)>(.*)</svg>", icon.read_text(), re.S).groups()
    lines = " ".join(re.findall(r'(?:fill|stroke[\w-]*)="[^"]*"', head))
    sign = lambda colour: f'<g {lines}>{inside}</g>'.replace("#fff", colour)
    return (f'<linearGradient id="m" gradientUnits="userSpaceOnUse" x1="0" y1="6" x2="0" y2="58">'
            f'<stop stop-color="#{light}"/><stop offset=".5" stop-color="#{light}"/>'
            f'<stop offset="1" stop-color="#{shade}"/></linearGradient>'
            f'<g opacity=".55" transform="translate(0 2.500)">{sign("#000")}</g>{sign("url(#m)")}')


def draw(folder, icons):
    def keep(kind, name, size, parts):
        file = Path(folder) / kind / f"{name}.svg"
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {size} {size}" fill="none">'
                        f'{parts}</svg>')
        return file

    slots = {"addon": addon_ground(), "frame-random": random_frame()}
    slots |= {f"frame-{quality}": addon_frame(quality) for quality in range(1, 6)}
    slots |= {kind: perk_frame(kind) for kind in KINDS}
    slots |= {f"{kind}-{band}": perk_ground(kind, band) for kind in KINDS for band in range(len(BANDS))}
    lock = f'<g transform="translate(14 1) scale(.56)">{cast(icons / "lock.svg", "B4C0C8", "F4F8FA")}</g>'
    signs = {"lock": lock,  # a word stands below it
             "next": cast(icons / "plus.svg", "5FA6E4", "EAF4FF"),
             "empty": cast(icons / "plus.svg", "7E909C", "D8E2E8")}
    perks = {f"{icon.stem.split('-')[1]}-{band}": cast(icon, shade, light)
             for icon in sorted(icons.glob("perk-*.svg")) for band, (*_, shade, light) in enumerate(BANDS)}
    return ([keep("slots", name, 88, parts) for name, parts in slots.items()]
            + [keep("slots", name, 64, parts) for name, parts in signs.items()]
            + [keep("perks", name, 64, parts) for name, parts in perks.items()])
