"""Cubes of colours that grade the picture: make_looks.py <folder>. A look is a line in LOOKS.

Each is 1024 x 32 pixels: 32 slices side by side, blue grows from slice to slice, red to the right, green downwards.
"""
import os, struct, sys, zlib

# contrast; saturation; light: times each colour; shade: added to what is dark; glow: added to what is bright
LOOKS = dict(
    Normal=(1.14, 1.08, (1.00, 1.00, 1.00), (-0.012, 0.004, 0.022), (0.012, 0.004, 0.000)),
    Zooming=(1.14, 1.10, (1.03, 1.02, 0.99), (-0.004, 0.006, 0.018), (0.014, 0.005, -0.003)),
    Zoomed=(1.14, 1.13, (1.06, 1.04, 0.98), (0.004, 0.008, 0.014), (0.016, 0.006, -0.006)),
    Shoot=(1.05, 0.80, (1.16, 1.12, 1.02), (0.03, 0.02, 0), (0.05, 0.04, 0)),
    ShootHit=(1.16, 1.04, (1.07, 1.04, 0.97), (0.01, 0.006, 0), (0.03, 0.02, 0)),
    CloseFight=(1.30, 0.70, (1.06, 0.96, 0.92), (0.01, -0.01, -0.01), (0.02, 0, -0.02)),
    CloseFightWon=(1.10, 1.10, (1.10, 1.06, 0.96), (0.01, 0.01, 0), (0.04, 0.02, 0)),
    CloseFightLost=(1.35, 0.35, (1.05, 0.72, 0.68), (0.03, -0.01, -0.01), (0, -0.03, -0.03)),
    Death=(1.25, 0.10, (0.70, 0.58, 0.58), (0.01, 0, 0), (0, 0, 0)),
    Lost=(1.18, 0.62, (0.93, 0.88, 0.89), (0.000, 0.002, 0.014), (0.010, 0.003, 0.000)),
    KillCam=(1.25, 0.92, (1.03, 1.00, 0.97), (-0.025, 0.005, 0.030), (0.040, 0.012, -0.030)),
)
# What each map adds to the calm looks: light, shade, glow.
MAPS = dict(
    Valley=((1.02, 1.00, 0.98), (-0.002, 0.002, 0.012), (0.020, 0.010, -0.004)),
    Canyon=((1.03, 1.00, 0.96), (0.008, -0.004, 0.014), (0.020, 0.008, -0.010)),
    Temple=((0.99, 1.00, 1.03), (-0.006, 0.000, 0.016), (0.022, 0.010, 0.000)),
    Outpost=((1.03, 0.99, 0.98), (0.006, -0.006, 0.010), (0.026, 0.008, -0.014)),
    Reef=((0.95, 1.02, 1.03), (-0.014, 0.010, 0.012), (0.000, 0.012, 0.012)),
)


def on_map(look, light, shade, glow):
    contrast, saturation, *own = look
    lit = tuple(a * b for a, b in zip(own[0], light))
    return contrast, saturation, lit, *(tuple(a + b for a, b in zip(x, y)) for x, y in zip(own[1:], (shade, glow)))


CALM = ('Normal', 'Zooming', 'Zoomed')
LOOKS |= {name + look: on_map(LOOKS[look], *how) for name, how in MAPS.items() for look in CALM}


def graded(colour, contrast, saturation, light, shade, glow):
    grey = 0.30 * colour[0] + 0.55 * colour[1] + 0.15 * colour[2]
    out = []
    for c, l, s, g in zip(colour, light, shade, glow):
        c = (grey + (c - grey) * saturation) * l
        c = c + s * (1 - grey) ** 2 * 4 * grey + g * grey * grey
        c = min(max(c, 0.0), 1.0)
        bent = c * c * (3 - 2 * c)  # steeper in the middle, still from 0 to 1
        out.append(min(max(c + (bent - c) * (contrast - 1) * 2, 0.0), 1.0))
    return out


def png(width, height, rows):
    """Rows of red, green, blue, red, ... from 0 to 1."""

    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))

    pixels = b''.join(b'\0' + bytes(round(255 * c) for c in row) for row in rows)
    return (
        b'\x89PNG\r\n\x1a\n'
        + chunk(b'IHDR', struct.pack('>IIBBBBB', width, height, 8, 2, 0, 0, 0))
        + chunk(b'IDAT', zlib.compress(pixels, 6))
        + chunk(b'IEND', b'')
    )


def picture(look):
    steps = range(32)
    return png(
        1024,
        32,
        [
            [c for blue in steps for red in steps for c in graded((red / 31, green / 31, blue / 31), *look)]
            for green in steps
        ],
    )


def main():
    folder = os.path.join(sys.argv[1], 'textures', 'looks')
    os.makedirs(folder, exist_ok=True)
    for name, look in LOOKS.items():
        with open(os.path.join(folder, name + '.png'), 'wb') as file:
            file.write(picture(look))


if __name__ == '__main__':
    main()
