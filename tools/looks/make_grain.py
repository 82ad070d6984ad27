"""Pictures that repeat without a seam: make_grain.py <folder>.

wear: of stone, earth and sheet metal. Grey on average, so that what is far away keeps its colour. Red: stains; green:
grains; blue: cracks are dark.
clouds: how thick they are.
"""
import os, random, sys
from make_looks import png

SIDE = 256
rng = random.Random(4)


def noise(cells, side=SIDE):
    """Smooth hills, so many side by side; -1 to 1."""
    heights = [[rng.uniform(-1, 1) for _ in range(cells)] for _ in range(cells)]
    steps = []
    for i in range(side):
        at = i * cells / side
        t = at - int(at)
        steps.append((int(at), (int(at) + 1) % cells, t * t * (3 - 2 * t)))
    rows = []
    for top, below, down in steps:
        line = [a + (b - a) * down for a, b in zip(heights[top], heights[below])]
        rows.append([line[a] + (line[b] - line[a]) * t for a, b, t in steps])
    return rows


def together(*parts):
    """Weighted noises, stretched so that most of them fills 0 to 1 around a mean of 0.5."""
    layers = [(weight, noise(cells)) for cells, weight in parts]
    values = [[sum(w * layer[y][x] for w, layer in layers) for x in range(SIDE)] for y in range(SIDE)]
    flat = [v for row in values for v in row]
    mean = sum(flat) / len(flat)
    spread = (sum((v - mean) ** 2 for v in flat) / len(flat)) ** 0.5
    return [[min(max(0.5 + (v - mean) / spread * 0.19, 0), 1) for v in row] for row in values]


def cracks(cells, width):
    """Lines between the plots of scattered points."""
    points = [[(rng.random(), rng.random()) for _ in range(cells)] for _ in range(cells)]
    bend_x, bend_y, worn = noise(24), noise(24), noise(5)
    rows = []
    for y in range(SIDE):
        row = []
        for x in range(SIDE):
            u, v = x * cells / SIDE + 0.16 * bend_x[y][x], y * cells / SIDE + 0.16 * bend_y[y][x]
            i, k = int(u // 1), int(v // 1)
            first = second = 9.0
            for b in (k - 1, k, k + 1):
                for a in (i - 1, i, i + 1):
                    px, py = points[b % cells][a % cells]
                    far = ((a + px - u) ** 2 + (b + py - v) ** 2) ** 0.5
                    if far < first:
                        first, second = far, first
                    elif far < second:
                        second = far
            open_here = width * max(0, 0.3 + 1.4 * worn[y][x])  # many are closed
            row.append(min((second - first) / open_here, 1) if open_here > 0.002 else 1.0)
        rows.append(row)
    return rows


stains = together((4, 1), (9, 0.6), (19, 0.4), (43, 0.3))
grains = together((64, 1), (128, 1), (256, 0.8), (16, 0.5))
lines = cracks(5, 0.045)


def clouds(side=512, cells=16):
    """Hills of all sizes, each half as high as those twice as wide; white is three quarters of the highest."""
    layers = [(0.25 / 2**i, noise(cells * 2**i, side)) for i in range(5)]
    sums = [[0.484 + sum(height * layer[y][x] for height, layer in layers) for x in range(side)] for y in range(side)]
    return [[min(max((one - 0.35) / 0.4, 0), 1) for one in row] for row in sums]


def save(name, *channels):
    side = len(channels[0])
    rows = [[channel[y][x] for x in range(side) for channel in channels] for y in range(side)]
    with open(os.path.join(folder, name + '.png'), 'wb') as file:
        file.write(png(side, side, rows))


folder = os.path.join(sys.argv[1], 'textures')
os.makedirs(folder, exist_ok=True)
save('wear', stains, grains, lines)
thickness = clouds()
save('clouds', thickness, thickness, thickness)
