"""A round piece of land to show animals on: dry earth, a few stones and tufts."""
from kit import *
from glb import Surface


def build(model, size=26.0, rings=16, seg=40):
    rng = np.random.RandomState(4)
    p = [(0, 0, 0)]
    for r in range(1, rings + 1):
        t = r / rings
        for k in range(seg):
            a = TAU * (k + 0.5 * (r % 2)) / seg
            far = size * t**1.5 * (1 + 0.04 * rng.uniform(-1, 1) * (r > 1))
            rough = smooth(0.5, 0.9, t)
            p.append(
                (
                    math.cos(a) * far,
                    math.sin(a) * far,
                    float(rough * rng.uniform(-0.12, 0.28)) - 0.5 * max(0, t - 0.93) * 14,
                )
            )
    t = [(0, 1 + k, 1 + (k + 1) % seg) for k in range(seg)]
    for r in range(rings - 1):
        a, b, odd = 1 + r * seg, 1 + (r + 1) * seg, r % 2
        for k in range(seg):
            n = (k + 1) % seg
            t += (
                [(a + k, b + k, b + n), (a + k, b + n, a + n)]
                if odd
                else [(a + k, b + k, a + n), (b + k, b + n, a + n)]
            )
    p = np.array(p)
    face = p[np.array(t)].mean(1)
    tone = mixed(
        col('#A68C62'),
        col('#8C8A52'),
        smooth(-0.2, 0.9, wobble(face, 11, 2)) * smooth(2, 9, np.linalg.norm(face, axis=1)),
    )
    tone = (
        mixed(tone, col('#C0A678'), 0.5 * smooth(0.1, 0.8, wobble(face, 6, 7)))
        * (1 + 0.05 * rng.uniform(-1, 1, len(face)))[:, None]
    )
    s = Surface().add(p, t, 0, cut=np.repeat(tone[:, None], 3, 1))
    for _ in range(34):  # stones, half in the earth
        a, far, r = rng.uniform(0, TAU), size * rng.uniform(0.30, 0.92), rng.uniform(0.08, 0.42)
        stone = ball((math.cos(a) * far, math.sin(a) * far, r * 0.15), r, (1, rng.uniform(0.7, 1.2), 0.62), 1)
        s.part(
            ([v + Vector(rng.uniform(-0.16, 0.16, 3)) * r for v in stone[0]], stone[1]),
            col(('#8C7F72', '#9A8B7A', '#766C62')[rng.randint(3)]),
        )
    for _ in range(90):  # dry grass
        a, far = rng.uniform(0, TAU), size * rng.uniform(0.22, 0.95)
        at = Vector((math.cos(a) * far, math.sin(a) * far, 0))
        for k in range(5):
            way = Vector((math.cos(a + k * 1.26) * 0.45, math.sin(a + k * 1.26) * 0.45, 1))
            s.part(
                cone(at, at + way * rng.uniform(0.18, 0.42), 0.014, 3),
                mixed(col('#5E6A34'), col('#A8984E'), rng.uniform())[0],
            )
    s.open_up(1.5)
    model.node('ground', surface=s)
