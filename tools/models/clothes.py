"""Seven kinds of clothes in five pieces each, from what he has to the best there is."""
from tailor import *
from heads import face
import hands


def block(f0, f1, u0, u1, s0, s1):
    return box(f0, f1, u0, u1, s0, s1)


def helmet(t, i):
    out = Surface()
    shell = lambda grow, low, high=0.0: [  # ends above his brows
        (r[0], max(r[1], 1.724) + high * smooth(1.7, 1.83, r[1]), r[2], *(x + grow for x in r[3:6]), r[6])
        for r in HEAD
        if r[1] > low
    ]
    if i == 0:
        ribs = lambda q, n, rgb: rgb * (1 - 0.28 * (np.sin(np.arctan2(q[:, 2], q[:, 0]) * 20) > 0.1))[:, None]
        t.soft(out, [loft(shell(0.010, 1.70, 0.012), 22, 4, 0.001)], '#6B3A2A', 620, ribs, 0.006, bone='head')
        t.hard(
            out,
            [
                loft(
                    [(0.0, 1.760, 0, 0.090, 0.104, 0.112, 2.1), (0.0, 1.730, 0, 0.091, 0.105, 0.113, 2.1)], 22, 1, 0.001
                )
            ],
            '#542C20',
            'head',
            0.004,
        )
    elif i == 1:
        t.soft(out, [loft(shell(0.013, 1.73, 0.012), 22, 4, 0.001)], '#565B3C', 420, None, 0.006, bone='head')
        t.hard(
            out,
            [
                loft(
                    [
                        (0.075, 1.752, 0, 0.078, 0.004, 0.003, 3),
                        (0.125, 1.742, 0, 0.070, 0.004, 0.003, 3),
                        (0.160, 1.732, 0, 0.042, 0.003, 0.003, 3),
                    ],
                    12,
                    3,
                    0.001,
                )
            ],
            '#3F442D',
            'head',
            0.001,
        )
        t.hard(
            out,
            [
                loft(
                    [(0.0, 1.768, 0, 0.092, 0.107, 0.114, 2.1), (0.0, 1.744, 0, 0.093, 0.108, 0.115, 2.1)], 20, 1, 0.001
                )
            ],
            '#3F442D',
            'head',
            0.002,
        )
    elif i == 2:
        t.soft(out, [loft(shell(0.016, 1.745, 0.014), 22, 4, 0.001)], '#4F5650', 420, None, 0.006, 'metal', 'head')
        t.hard(
            out,
            [
                loft(
                    [
                        (0, 1.772, 0, 0.100, 0.112, 0.122, 2.1),
                        (0, 1.752, 0, 0.150, 0.170, 0.165, 2.1),
                        (0, 1.747, 0, 0.152, 0.172, 0.167, 2.1),
                        (0, 1.760, 0, 0.098, 0.110, 0.118, 2.1),
                    ],
                    24,
                    1,
                    0.001,
                )
            ],
            '#454C47',
            'head',
            0.001,
            'metal',
        )
    else:
        tone, trim = (('#5E6347', '#2B2E24'), ('#C9C7BC', '#B4461F'))[i - 3]
        t.soft(
            out,
            [
                loft(shell(0.020, 1.70, 0.016), 22, 4, 0.001),
                *[ball(P(-0.01, s * 0.090, 1.690), 0.034, (0.45, 1, 1.15)) for s in (1, -1)],
            ],
            tone,
            620,
            None,
            0.006,
            bone='head',
        )
        t.hard(
            out,
            [
                loft(
                    [(0.0, 1.768, 0, 0.100, 0.114, 0.122, 2.1), (0.0, 1.750, 0, 0.1005, 0.115, 0.1225, 2.1)],
                    22,
                    1,
                    0.001,
                )
            ],
            trim,
            'head',
            0.002,
        )
        t.hard(
            out,
            [
                pipe(
                    [(-0.01, 1.70, s * 0.094, 0.005), (0.03, 1.62, s * 0.072, 0.005), (0.05, 1.555, s * 0.02, 0.005)],
                    6,
                    3,
                )
                for s in (1, -1)
            ],
            trim,
            'head',
            0,
        )
        if i == 3:  # goggles pushed up
            t.hard(out, [block(0.098, 0.124, 1.770, 1.806, -0.068, 0.068)], '#1D2023', 'head', 0.007)
            t.hard(
                out,
                [block(0.120, 0.1265, 1.776, 1.800, s * 0.036 - 0.027, s * 0.036 + 0.027) for s in (1, -1)],
                '#C77A2B',
                'head',
                0.003,
                'metal',
            )
        else:  # a lamp
            t.hard(out, [block(0.098, 0.122, 1.772, 1.812, -0.026, 0.026)], '#24282B', 'head', 0.005)
            t.hard(out, [tube([(0.120, 0.014), (0.126, 0.014)], 12, 1.792)], '#FFE7B0', 'head', 0, 'glow')
            t.hard(out, [block(-0.060, 0.055, 1.832, 1.848, -0.009, 0.009)], trim, 'head', 0.002)
    return out


def mask(t, i):
    out = Surface()
    if i == 0:
        folds = lambda q, n, rgb: mixed(rgb, col('#7E3A22'), 0.5 * smooth(0.1, 0.8, wobble(q * (1, 3, 1), 0.07, 2)))
        t.soft(
            out,
            [
                loft(
                    [
                        (0.002, 1.590, 0, 0.062, 0.062, 0.066, 2),
                        (0.000, 1.550, 0, 0.082, 0.082, 0.078, 2),
                        (-0.006, 1.510, 0, 0.086, 0.088, 0.082, 2),
                    ],
                    18,
                    3,
                    0.001,
                ),
                loft(
                    [
                        (0.070, 1.555, 0, 0.060, 0.016, 0.02, 2.2),
                        (0.092, 1.500, 0, 0.040, 0.014, 0.02, 2.2),
                        (0.108, 1.440, 0, 0.010, 0.008, 0.01, 2),
                    ],
                    12,
                    3,
                    0.001,
                ),
            ],
            '#A8552C',
            480,
            folds,
            0.006,
            bone='neck',
        )
        return out
    front = [
        (0.012, 1.679, 0, 0.072, 0.098, 0.03, 2.2),
        (0.014, 1.660, 0, 0.0765, 0.102, 0.03, 2.3),
        (0.018, 1.620, 0, 0.0745, 0.094, 0.03, 2.3),
        (0.024, 1.575, 0, 0.0640, 0.078, 0.03, 2.2),
        (0.028, 1.550, 0, 0.0460, 0.056, 0.02, 2),
    ]
    if i == 4:  # the eyes too
        front[:1] = [(0.004, 1.737, 0, 0.074, 0.088, 0.02, 2.2), (0.010, 1.700, 0, 0.078, 0.100, 0.03, 2.3)]
    tone = ('', '#A99A78', '#5A615C', '#2C3032', '#1C1D1F')[i]
    t.soft(out, [loft(front, 20, 4, 0.001)], tone, 520, None, 0.005, 'plain', 'head')
    t.hard(
        out,
        [
            pipe(
                [
                    (0.052, 1.655, s * 0.060, 0.0030),
                    (0.015, 1.662, s * 0.0745, 0.0030),
                    (-0.03, 1.672, s * 0.0760, 0.0030),
                    (-0.088, 1.685, s * 0.040, 0.0030),
                ],
                5,
                3,
            )
            for s in (1, -1)
        ],
        '#26241F',
        'head',
        0,
    )
    if i == 2:
        t.hard(
            out, [tube([(0.100, 0.026), (0.128, 0.026), (0.134, 0.022)], 16, 1.622)], '#8F3D22', 'head', 0.002, 'metal'
        )
    if i >= 3:
        for s in (1, -1):
            t.hard(
                out,
                [peg((0.090, 1.618, s * 0.036), (0.128, 1.604, s * 0.070), 0.021, 14)],
                '#4A5357',
                'head',
                0.003,
                'metal',
            )
            t.hard(
                out,
                [peg((0.124, 1.6055, s * 0.0665), (0.131, 1.603, s * 0.0725), 0.015, 14)],
                '#C77A2B',
                'head',
                0.001,
                'metal',
            )
    if i == 4:
        t.hard(
            out,
            [block(0.094, 0.112, 1.686, 1.726, s * 0.033 - 0.026, s * 0.033 + 0.026) for s in (1, -1)],
            '#2A2D30',
            'head',
            0.006,
        )
        t.hard(
            out,
            [block(0.110, 0.1135, 1.692, 1.720, s * 0.033 - 0.020, s * 0.033 + 0.020) for s in (1, -1)],
            '#FF8A2A',
            'head',
            0.003,
            'glow',
        )
    return out


def backpack(t, i):
    out, leather = Surface(), '#4A3524'
    tone = ('#8A7A55', '#5F4E35', '#6A5A3A', '#474D39', '#3A4248')[i]
    inside = lambda f, u, s: (-0.005, min(u, 1.40), 0.8 * s)
    over_shoulder = [
        (0.11, 1.21, 0.145),
        (0.12, 1.30, 0.136),
        (0.11, 1.39, 0.128),
        (0.05, 1.47, 0.108),
        (-0.03, 1.50, 0.094),
    ]
    if i == 0:  # hangs at the hip on one strap
        t.soft(out, [box(-0.10, 0.06, 0.90, 1.08, 0.170, 0.235)], tone, 260, None, 0.010, bone='hips', smooth_by=3)
        t.hard(out, [block(-0.103, 0.063, 1.02, 1.086, 0.168, 0.242)], leather, 'hips', 0.006)
        path = [(0.03, 1.07, 0.185), (0.09, 1.13, 0.165), *over_shoulder]
        path += [(-0.11, 1.42, 0.100), (-0.12, 1.28, 0.115), (-0.10, 1.15, 0.150), (-0.06, 1.07, 0.185)]
        t.hard(out, [t.band(path, 0.026, t.jackets, inside)], leather, 'spine2', 0)
        return out
    high, deep, wide = ((1.44, 0.13, 0.15), (1.46, 0.15, 0.16), (1.50, 0.17, 0.17), (1.52, 0.19, 0.175))[i - 1]
    t.soft(
        out, [box(-0.115 - deep, -0.112, 1.04, high, -wide, wide)], tone, 360, None, 0.014, bone='spine2', smooth_by=4
    )
    t.hard(out, [block(-0.14 - deep, -0.120 - deep, 1.08, 1.24, -wide * 0.6, wide * 0.6)], tone, 'spine2', 0.010)
    t.hard(
        out,
        [block(-0.125 - deep, -0.115, high - 0.035, high + 0.020, -wide * 1.04, wide * 1.04)],
        leather,
        'spine2',
        0.012,
    )
    path = [(-0.115, 1.12, 0.120), (-0.04, 1.12, 0.165), (0.05, 1.13, 0.172), *over_shoulder, (-0.115, 1.43, 0.085)]
    strap = t.band(path, 0.028, t.jackets, inside)
    t.hard(out, [strap], leather, 'spine2', 0, both=True)
    t.hard(
        out,
        [
            block(-0.146 - deep, -0.118 - deep, 1.05, high - 0.02, s * wide * 0.42 - 0.010, s * wide * 0.42 + 0.010)
            for s in (1, -1)
        ],
        leather,
        'spine2',
        0.002,
    )
    if i == 2:  # a coil of rope
        ring = [
            (-0.13 - deep - 0.012, 1.30 + 0.085 * math.cos(a), 0.085 * math.sin(a), 0.012)
            for a in np.arange(13) * TAU / 12
        ]
        t.hard(out, [pipe(ring, 6, 2), pipe([(r[0] - 0.014, *r[1:]) for r in ring], 6, 2)], '#B79A62', 'spine2', 0)
    if i >= 3:  # a bedroll across the top
        roll = (-0.11 - deep * 0.5, high + 0.062)
        t.hard(
            out,
            [peg((roll[0], roll[1], -wide - 0.05), (roll[0], roll[1], wide + 0.05), 0.058, 14)],
            ('#7C5A3A', '#8A3B22')[i - 3],
            'spine2',
            0.008,
        )
        t.hard(
            out,
            [
                peg((roll[0], roll[1], s * 0.09 - 0.008), (roll[0], roll[1], s * 0.09 + 0.008), 0.0615, 14)
                for s in (1, -1)
            ],
            leather,
            'spine2',
            0,
        )
        t.hard(
            out,
            [peg((-0.15, 1.20, -wide - 0.002), (-0.15, high + (0.32 if i == 3 else 0.02), -wide - 0.002), 0.004, 6)],
            '#2B3033',
            'spine2',
            0,
            'metal',
        )
    if i == 4:
        t.hard(
            out,
            [peg((-0.105, 1.00, s * 0.15), (-0.105, high + 0.12, s * 0.15), 0.010, 8) for s in (1, -1)]
            + [peg((-0.105, u, -0.15), (-0.105, u, 0.15), 0.009, 8) for u in (1.01, high + 0.11)],
            '#9AA3A6',
            'spine2',
            0,
            'metal',
        )
        t.hard(out, [block(-0.30, -0.18, 1.10, 1.30, 0.165, 0.230)], '#8F3D22', 'spine2', 0.010, 'metal')
    return out


def shirt_collar(seg=14):
    """Turned down round the neck, open below the chin."""
    verts = []
    for a in np.linspace(0.30, TAU - 0.30, seg):
        ahead, c, s = smooth(0.55, 1, math.cos(a)), math.cos(a), math.sin(a)
        for r, u in ((0.0615, 1.549), (0.0650, 1.552), (0.0800 + 0.016 * ahead, 1.510 - 0.030 * ahead),
                     (0.0745 + 0.014 * ahead, 1.508 - 0.030 * ahead)):
            verts.append(P(-0.008 + r * c, r * s * (1 + 0.25 * ahead), u - 0.016 * c))
    faces = [(4 * i + k, 4 * i + (k + 1) % 4, 4 * i + 4 + (k + 1) % 4, 4 * i + 4 + k)
             for i in range(seg - 1) for k in range(4)]
    return verts, faces + [(3, 2, 1, 0), tuple(range(4 * seg - 4, 4 * seg))]


def jacket(t, i):
    out = Surface()
    tone, trim = (
        ('#5B5A3E', '#3E3E2B'),
        ('#4A5440', '#2F382B'),
        ('#6A5637', '#3B3022'),
        ('#5E7078', '#2E3A40'),
        ('#33302E', '#B4501F'),
    )[i]
    thick, longer = (0.004, 0.012, 0.006, 0.014, 0.012)[i], (0.05, 0.14, 0.05, 0.08, 0.26)[i]

    def paint(q, n, rgb):
        f, u, s = q.T
        rgb = mixed(rgb, col(trim), 0.75 * (np.abs(s) < 0.011) * (f > 0.05) * (u < 1.49))  # the front seam
        rgb = mixed(rgb, col(trim), 0.55 * smooth(0.10, 0.7, wobble(q * (1, 1.7, 1), 0.10, 3)) * 0.6)  # folds
        if i in (3, 4):
            rgb = mixed(
                rgb, col(trim), 0.9 * smooth(1.385, 1.40, u + np.abs(s) * 0.12) * (np.abs(s) < 0.3)
            )  # shoulders of another cloth
        return rgb

    high = 0.02 * (i in (1, 3, 4))
    collar = [
        (0.000, 1.536 + high, 0, 0.066, 0.062, 0.066, 2),
        (-0.004, 1.510 + high, 0, 0.078, 0.074, 0.074, 2),
        (-0.008, 1.470, 0, 0.096, 0.08, 0.085, 2),
    ]
    sleeve = loft(wider(SLEEVE, thick), 14, 3, 0.001)
    hem = wider(TORSO, thick, longer)
    t.soft(
        out, [loft(hem, 24, 4, 0.001), sleeve, mirrored(sleeve), loft(collar, 18, 3, 0.001)], tone, 1350, paint, 0.0075,
        smooth_by=4, folds=creases,
    )
    t.jackets.append(t.last[0])
    band = [(f, u, s, r + thick) for f, u, s, r in ((0.0125, 1.057, 0.4535, 0.050), (0.0145, 1.043, 0.463, 0.0515),
                                                    (0.0185, 1.019, 0.480, 0.050), (0.019, 1.016, 0.482, 0.044))]
    t.hard(out, [pipe(band, 12, 1)], trim, 'forearm_left', 0, both=True, crease=50)
    cloth, worn = (
        (hands.GLOVE, hands.WORN),
        ('#2F382B', '#6E7A58'),
        ('#5E3B20', '#B4854F'),
        ('#2E3A40', '#8FA0A8'),
        ('#232221', '#B4501F'),
    )[i]
    for side, bone in ((1, 'hand_left'), (-1, 'hand_right')):
        fingers, wrist = hands.at_rest(side)
        hands.gloved(out, fingers, (), wrist, int(170 * t.detail), 5, 4, cloth, worn, i >= 3, bone=bone)
    pocket = lambda u, s, h=0.035, w=0.040, d=0.020: block(0.110, 0.110 + d + thick, u - h, u + h, s - w, s + w)
    if i in (0, 2):
        t.hard(out, [shirt_collar()], trim, 'spine3', 0.002)
    if i == 0:
        t.hard(out, [pocket(1.33, 0.070, w=0.036), pocket(1.07, 0.095, 0.045, 0.05)], trim, None, 0.005, both=True)
    if i == 1:
        t.hard(out, [pocket(1.02, 0.10, 0.055, 0.055, 0.024)], trim, None, 0.008, both=True)
        hood = [
            (-0.085, 1.545, 0, 0.10, 0.045, 0.045, 2.2),
            (-0.115, 1.50, 0, 0.115, 0.05, 0.05, 2.2),
            (-0.125, 1.44, 0, 0.085, 0.03, 0.03, 2.2),
        ]
        t.hard(out, [loft(hood, 14, 3, 0.001)], trim, 'spine3', 0, crease=85)
    if i == 2:
        t.hard(out, [block(0.112, 0.138, 1.19, 1.38, -0.112, 0.112)], trim, 'spine2', 0.008)
        t.hard(
            out,
            [block(0.134, 0.165, 1.20, 1.28, s - 0.031, s + 0.031) for s in (-0.072, 0, 0.072)],
            '#7A6340',
            'spine2',
            0.008,
        )
        t.hard(
            out,
            [block(0.070, 0.128, 1.36, 1.47, s * 0.074 - 0.014, s * 0.074 + 0.014) for s in (1, -1)],
            trim,
            'spine3',
            0.005,
        )
    if i == 3:
        line = [(0.1, u, 0) for u in (1.45, 1.34, 1.22, 1.10)]
        zipper = t.band(line, 0.016, t.last[:1], lambda f, u, s: (0, u, 0), 0.005)
        t.hard(out, [zipper], '#D8A03A', 'spine2', 0)
        t.hard(out, [pocket(1.30, 0.071, 0.045, 0.034, 0.014)], trim, None, 0.004, both=True)
    if i == 4:
        t.hard(
            out,
            [
                loft(
                    [
                        (-0.011, 1.440, 0.170, 0.060, 0.052, 0.070, 2.6),
                        (-0.012, 1.405, 0.215, 0.076, 0.078, 0.086, 2.6),
                        (-0.012, 1.340, 0.262, 0.066, 0.074, 0.082, 2.6),
                    ],
                    12,
                    2,
                    0.001,
                )
            ],
            '#5A5E60',
            'arm_left',
            0.004,
            'metal',
            both=True,
        )
        t.hard(out, [block(0.122, 0.140, 1.22, 1.42, -0.105, 0.105)], '#4A4E50', 'spine2', 0.012, 'metal')
        t.hard(out, [block(0.138, 0.142, 1.30, 1.312, -0.080, 0.080)], '#FF8A2A', 'spine2', 0.001, 'glow')
    t.hard(
        out,
        [
            loft(
                [
                    (0, 1.035, 0, 0.171 + thick, 0.121 + thick, 0.113 + thick, 2.5),
                    (0, 0.995, 0, 0.179 + thick, 0.124 + thick, 0.122 + thick, 2.5),
                ],
                24,
                1,
                0.001,
            )
        ],
        '#3A2A1C',
        'hips',
        0.003,
    )
    t.hard(out, [block(0.118 + thick, 0.131 + thick, 0.998, 1.034, -0.026, 0.026)], '#B08A3C', 'hips', 0.003, 'metal')
    return out


def trousers(t, i):
    out = Surface()
    tone, trim = (
        ('#4E4436', '#6E4B33'),
        ('#3F4A35', '#2C3326'),
        ('#6B4E33', '#3A2819'),
        ('#B9BCB4', '#7F8A8C'),
        ('#3B3A38', '#5A5E60'),
    )[i]
    thick = (0.002, 0.004, 0.004, 0.014, 0.005)[i]

    def paint(q, n, rgb):
        f, u, s = q.T
        rgb = mixed(rgb, col(trim), 0.5 * smooth(0.1, 0.8, wobble(q * (1, 1.6, 1), 0.09, 6)))
        return mixed(rgb, col(trim), 0.85 * (i == 2) * smooth(0.085, 0.07, np.abs(s)) * (u < 0.92))  # leather inside

    def fitting(rows):
        """Thin where any jacket or boots go over them."""
        return [wider([r], thick if 0.42 < r[1] < 0.65 else -0.004 if r[1] > 0.65 else 0)[0] for r in rows]

    leg = loft(fitting([*SHANK, (-0.024, 0.165, 0.120, 0.043, 0.044, 0.048, 2.1)]), 16, 3, 0.001)
    seat = [
        (-0.004, 1.045, 0, 0.158, 0.108, 0.100, 2.5),
        (-0.005, 0.985, 0, 0.170, 0.112, 0.116, 2.5),
        (-0.004, 0.915, 0, 0.170, 0.105, 0.112, 2.4),
        (-0.002, 0.86, 0, 0.12, 0.07, 0.08, 2.2),
    ]
    t.soft(out, [leg, mirrored(leg), loft(fitting(seat), 22, 3, 0.001)], tone, 820, paint, 0.0095)
    patch = lambda lift, high=0.56, low=0.465, wide=0.08, f=0.1, s=0.112: t.band(
        [(f, u, s) for u in np.linspace(high, low, 3)], wide, t.last[:1], lambda f, u, s: (0, u, 0.112), lift
    )
    if i == 0:
        t.hard(out, [patch(0.004)], trim, 'shin_left', both=True)
    if i == 1:
        t.hard(
            out,
            [
                loft(
                    [(-0.008, 0.40, 0.116, 0.070, 0.067, 0.078, 2.2), (-0.018, 0.22, 0.119, 0.055, 0.055, 0.061, 2.2)],
                    12,
                    1,
                    0.001,
                )
            ],
            trim,
            'shin_left',
            0.003,
            both=True,
        )
    if i in (2, 4):
        t.hard(out, [patch(0.014, 0.57, 0.46)], trim, 'shin_left', 0.006, 'metal' if i == 4 else 'plain', both=True)
    if i == 4:
        t.hard(out, [patch(0.014, 0.69, 0.585)], trim, 'thigh_left', 0.006, 'metal', both=True)
    t.hard(out, [patch(0.014, 0.70, 0.58, 0.09, 0, 0.3)], trim, 'thigh_left', 0.006, both=True)
    return out


def boots(t, i):
    out = Surface()
    tone, sole = (
        ('#3A2A1E', '#15120F'),
        ('#39402F', '#14160F'),
        ('#7A4E2C', '#2A1A10'),
        ('#8D9796', '#2C3236'),
        ('#232324', '#C4501F'),
    )[i]
    high = (0.24, 0.34, 0.30, 0.36, 0.40)[i]
    grown = 0.1 * (high - 0.24)  # goes over the trousers
    shaft = [
        (-0.014, high, 0.118, 0.062 + grown, 0.062 + grown, 0.070 + grown, 2.2),
        (-0.022, high * 0.6 + 0.05, 0.120, 0.054 + grown, 0.056 + grown, 0.062 + grown, 2.2),
        (-0.030, 0.12, 0.122, 0.046, 0.056, 0.052, 2.2),
        (-0.026, 0.07, 0.123, 0.043, 0.05, 0.045, 2.2),
    ]
    one = joined(loft(wider(FOOT, 0.006), 14, 3, 0.001), loft(shaft, 14, 3, 0.001))
    t.soft(out, [one, mirrored(one)], tone, 640, None, 0.0075)
    outline = [(-0.085, 0.036), (-0.03, 0.042), (0.04, 0.046), (0.10, 0.054), (0.155, 0.046), (0.186, 0.020)]
    rim = [P(f, 0.128 + w, 0) for f, w in outline] + [P(f, 0.128 - w * 0.85, 0) for f, w in reversed(outline)]
    thick = (0.018, 0.022, 0.020, 0.030, 0.030)[i]
    n = len(rim)
    slab = rim + [v + Vector((0, 0, thick)) for v in rim]
    faces = [tuple(range(n)), tuple(range(n, 2 * n))] + [(k, (k + 1) % n, n + (k + 1) % n, n + k) for k in range(n)]
    t.hard(out, [(slab, faces)], sole, 'foot_left', 0.003, both=True)
    t.hard(
        out,
        [
            loft(
                [
                    (-0.018, u, 0.119, 0.067 + grown, 0.069 + grown, 0.073 + grown, 2.2),
                    (-0.020, u - 0.020, 0.119, 0.066 + grown, 0.068 + grown, 0.072 + grown, 2.2),
                ],
                12,
                1,
                0.001,
            )
            for u in np.linspace(high - 0.01, 0.16, 2 + (i > 1))
        ],
        ('#6A5233', '#20241C', '#3A2416', '#4A5357', '#5A5E60')[i],
        'shin_left',
        0.002,
        both=True,
    )
    return out


# Jackets before what lies on them.
MAKE = dict(face=face, helmet=helmet, mask=mask, jacket=jacket, backpack=backpack, trousers=trousers, boots=boots)
