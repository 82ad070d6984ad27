"""Faces, necks and hair of people. Places are (forward, up, side)."""
from turned import *
from mould import *
from parts import Ball


def skull(q, hollow=0.0):
    """The head without its neck. What is hollow has lost its cheeks, and its eyes lie deep."""
    d = mass(q, (-0.007, 1.741, 0), (0.092, 0.084, 0.0765))
    d = melted(d, mass(q, (0.036, 1.745, 0), (0.050, 0.044, 0.060)), 0.020)
    d = melted(d, mass(q, (0.018, 1.650, 0), (0.058, 0.070, 0.056 - 0.010 * hollow)), 0.020)
    d = melted(d, limb(q, (-0.006, 1.690, 0.059), (-0.002, 1.630, 0.0575), 0.011, 0.012), 0.014)
    d = melted(d, limb(q, (-0.002, 1.630, 0.0575), (0.064, 1.584, 0.022), 0.012, 0.014), 0.010)
    d = melted(d, mass(q, (0.073, 1.586, 0), (0.018, 0.0165, 0.023)), 0.010)
    d = melted(d, mass(q, (0.040, 1.636, 0), (0.047, 0.038, 0.048)), 0.014)
    d = melted(d, mass(q, (0.054, 1.668, 0.022), (0.030, 0.028, 0.030)), 0.012)
    d = carved(d, mass(q, (0.066, 1.648, 0.071), (0.032, 0.030, 0.0135 + 0.012 * hollow)), 0.014)  # below the cheekbone
    d = melted(d, limb(q, (0.064, 1.682, 0.041), (0.020, 1.692, 0.0640), 0.0160, 0.0090), 0.018)
    d = melted(d, limb(q, (0.080, 1.7165, 0.010), (0.063, 1.7195, 0.050), 0.0125, 0.0110), 0.010)
    deep = (0.0150, 0.0110, 0.0180) if not hollow else (0.026, 0.0165, 0.0215)
    return carved(d, mass(q, (0.0915, 1.6975, 0.0315), deep), 0.008)


def face_of(q):
    """With nose, lips and ears."""
    d = skull(q)
    d = melted(d, limb(q, (0.084, 1.7110, 0), (0.1025, 1.6745, 0), 0.0078, 0.0098), 0.009)
    d = melted(d, mass(q, (0.1025, 1.6700, 0), (0.0125, 0.0095, 0.0112)), 0.004)
    d = melted(d, mass(q, (0.0915, 1.6660, 0.0120), (0.0110, 0.0078, 0.0068)), 0.005)
    d = melted(d, limb(q, (0.0850, 1.6345, 0), (0.0740, 1.6305, 0.0260), 0.0054, 0.0028), 0.005)
    d = melted(d, limb(q, (0.0840, 1.6205, 0), (0.0740, 1.6245, 0.0230), 0.0068, 0.0034), 0.005)
    d = carved(d, limb(q, (0.0930, 1.6275, 0), (0.0800, 1.6262, 0.0290), 0.0018, 0.0014), 0.003)
    ear = mass(q, (-0.012, 1.690, 0.0795), (0.0185, 0.0310, 0.0100), 0.30)
    ear = carved(ear, mass(q, (-0.006, 1.693, 0.0905), (0.0105, 0.0200, 0.0085), 0.30), 0.003)
    return melted(d, ear, 0.005)


def neck(q):
    d = limb(q, (-0.010, 1.660, 0), (-0.010, 1.440, 0), 0.053, 0.058)
    d = melted(d, limb(q, (-0.010, 1.655, 0.052), (0.040, 1.490, 0.012), 0.0110, 0.0095), 0.012)  # what turns the head
    d = melted(d, mass(q, (0.042, 1.560, 0), (0.013, 0.016, 0.010)), 0.010)
    return melted(d, limb(q, (-0.032, 1.590, 0.014), (-0.024, 1.500, 0.044), 0.028, 0.026), 0.020)


def hair(q):
    """Where hair ends: below 0 is where it grows, above brow, ears and nape."""
    line = np.interp(q[:, 0], (-0.11, -0.050, -0.034, -0.022, 0.003, 0.009, 0.024, 0.030, 0.046, 0.1),
                     (1.628, 1.634, 1.655, 1.712, 1.716, 1.666, 1.682, 1.742, 1.764, 1.770))
    return (line - q[:, 1]) * 0.6


def beard(q):
    """From ear to ear, without the lips."""
    f, u, _ = q.T
    high = np.interp(f, (-0.01, 0.010, 0.030, 0.055, 0.075, 0.1), (1.700, 1.690, 1.655, 1.641, 1.650, 1.654))
    d = np.maximum((u - high) * 0.6, 0.008 - f)
    return np.maximum(d, -mass(q, (0.088, 1.6255, 0), (0.03, 0.0090, 0.0230)))


FACES = [  # skin, hair, eyes, how dense the beard is
    dict(skin='#B67E56', hair='#33211A', eyes='#5E8046', beard=0.80),
    dict(skin='#B57A52', hair='#4A3018', eyes='#7A5228', beard=0.55),
    dict(skin='#B07C5C', hair='#9A9286', eyes='#7FA0B4', beard=1),
    dict(skin='#A8704A', hair='#1E1713', eyes='#4A3018', beard=0.40),
    dict(skin='#C9946C', hair='#6E4226', eyes='#5A7890', beard=1),
]


def near(q, at, size):
    """1 in the middle of a spot, 0 outside."""
    return smooth(1, 0.25, np.linalg.norm((q - at) / size, axis=1))


def skin_tones(q, look):
    """Warm where blood is near, cool where he shaves, dark where the face folds."""
    q = np.stack([q[:, 0], q[:, 1], np.abs(q[:, 2])], 1)
    f, u, s = q.T
    skin = col(look['skin'])
    rgb = np.tile(skin, (len(q), 1))
    rgb = mixed(rgb, skin * (0.66, 0.55, 0.52), 0.55 * smooth(0.052, 0.070, s) * smooth(-0.02, 0.02, f))  # the sides
    red = near(q, (0.072, 1.668, 0.045), (0.03, 0.020, 0.024))
    red = np.maximum(red, near(q, (0.110, 1.671, 0), (0.02, 0.014, 0.02)))
    red = np.maximum(red, near(q, (-0.012, 1.690, 0.088), (0.03, 0.04, 0.012)))
    rgb = mixed(rgb, skin * (0.98, 0.62, 0.52), 0.65 * red)
    dark = 0.80 * near(q, (0.080, 1.7010, 0.0290), (0.020, 0.0145, 0.026))
    dark = np.maximum(dark, 0.55 * near(q, (0.045, 1.655, 0.062), (0.035, 0.030, 0.020)))
    dark = np.maximum(dark, 0.8 * near(q, (0.0985, 1.6600, 0.0060), (0.009, 0.0050, 0.0080)))
    dark = np.maximum(dark, 0.5 * near(q, (0.086, 1.6085, 0), (0.014, 0.006, 0.018)))
    dark = np.maximum(dark, 0.7 * near(q, (0.010, 1.560, 0), (0.062, 0.030, 0.06)))  # below the jaw
    rgb = mixed(rgb, skin * (0.46, 0.34, 0.32), dark)
    lips = near(q, (0.090, 1.6340, 0), (0.03, 0.0070, 0.030))
    lips = np.maximum(lips, near(q, (0.090, 1.6205, 0), (0.03, 0.0080, 0.027)))
    rgb = mixed(rgb, skin * (0.78, 0.42, 0.38), 0.9 * lips)
    shaved = smooth(0.004, -0.010, beard(q)) * smooth(1.540, 1.575, u + 0.10 * f) * (1 - lips)
    return mixed(rgb, col(look['hair']) * 0.5 + (0.030, 0.036, 0.044), look['beard'] * shaved)


def worth(q):
    """How much larger than the rest a place counts."""
    f, u, s = q.T
    face = smooth(0.02, 0.07, f) * smooth(1.55, 1.60, u) * smooth(1.77, 1.72, u)
    return 1.3 * face + 0.6 * smooth(0.070, 0.080, s) * smooth(0.045, 0.03, abs(u - 1.69))


BOX = (-0.1202, -0.1302, 1.4402), (0.1202, 0.1302, 1.84)


def moulded_head(out, tailor, shape, paint):
    """Skin of head and neck, on its bones. Things are laid on it afterwards."""
    p, t, n = moulded(shape, *BOX, 0.0032, 2100 * tailor.detail, worth)
    q = np.stack([-p[:, 1], p[:, 2], p[:, 0]], 1)
    w = smooth(1.50, 1.60, q[:, 1] + 0.35 * q[:, 0])
    chest = smooth(1.52, 1.46, q[:, 1])
    w = {'head': w, 'neck': (1 - w) * (1 - chest), 'spine3': (1 - w) * chest}
    if 'neck2' in tailor.rig.names:
        w['neck2'] = w.pop('neck')
    out.add(p, t, paint(q), n, w, 'skin')
    tailor.last = tree(p, t), p, w


def growth(out, tailor, edge, thick, tone, count):
    """Hair that stands so far off the skin, as far as its edge."""
    shape = lambda q: -melted(-(skull(q) - thick), -edge(q), 0.003)
    p, t, n = moulded(shape, *BOX, 0.0045, count * tailor.detail)
    rgb = col(tone) * (1 + 0.25 * np.sin(p @ (260, 40, 30)) + 0.2 * wobble(p, 0.03, 3))[:, None]
    out.add(p, t, rgb, n, 'head')


def eyes(out, look):
    for s in (1, -1):
        eye = Ball(P(0.0712, s * 0.0310, 1.6975), 0.0128, P(1, s * 0.13, 0.05), 0)
        out.part(ball(eye.at, eye.size), col('#DDD5C6'), True, weights='head', material='skin')
        out.part(eye.disc(0.50, 0.50, 1.02), col(look['eyes']), True, weights='head', material='skin')
        out.part(eye.disc(0.25, 0.25, 1.04, seg=10), col('#120E0C'), True, weights='head', material='skin')
        out.part(eye.disc(0.09, 0.09, 1.07, (0.16, 0.20), 6), col('#FFFFFF'), True, weights='head', material='skin')
        for rim, far, tone in ((0.36, 1.7, 0.62), (-0.46, -1.7, 0.80)):
            lid = col(look['skin']) * (tone, tone * 0.86, tone * 0.82)
            out.part(eye.lid(rim, far, 1.13), lid, True, weights='head', material='skin')
        up = 0.0028 * (s > 0)  # he doubts what he hears
        path = [(0.0945, 1.7140 + up / 2, s * 0.0105, 0.0032), (0.0925, 1.7195 + up, s * 0.0260, 0.0046),
                (0.0800, 1.7225 + up, s * 0.0430, 0.0036), (0.0640, 1.7160, s * 0.0560, 0.0012)]
        out.part(pipe(path, 6, 2), col(look['hair']), True, weights='head')


def face(tailor, i):
    out, look = Surface(), FACES[i]
    moulded_head(out, tailor, lambda q: melted(face_of(q), neck(q), 0.012), lambda q: skin_tones(q, look))
    eyes(out, look)
    paint = lambda path, width, tone: tailor.stripe(out, path, width, tone, 'head', 0.0020)
    paint([(1.6262, -0.027), (1.6282, -0.010), (1.6272, 0), (1.6282, 0.010), (1.6262, 0.027)], 0.0014, '#3E1C18')
    for s in (1, -1):
        if i == 1:  # leaves and earth
            paint([(1.676, s * 0.022), (1.668, s * 0.040), (1.676, s * 0.060)], 0.0085, '#33452A')
            paint([(1.652, s * 0.030), (1.643, s * 0.044), (1.652, s * 0.058)], 0.0060, '#20261B')
            paint([(1.742, s * 0.006), (1.750, s * 0.030), (1.744, s * 0.052)], 0.0075, '#33452A')
        if i == 3:
            for k, tone in enumerate(('#C4532A', '#E3D6BC', '#C4532A')):
                paint([(1.676 - 0.013 * k, s * 0.024), (1.672 - 0.014 * k, s * 0.042), (1.680 - 0.015 * k, s * 0.060)],
                      0.0040, tone)
    if i == 2:
        paint([(1.752, 0.036), (1.738, 0.034), (1.726, 0.035)], 0.0030, '#E0AE98')
        paint([(1.684, 0.038), (1.662, 0.045), (1.640, 0.043)], 0.0030, '#E0AE98')
    growth(out, tailor, hair, 0.0050, look['hair'], 420)
    if look['beard'] == 1:
        growth(out, tailor, beard, 0.0045, look['hair'], 360)
    if i == 4:
        glasses(out, tailor)
    return out


def glasses(out, tailor):
    wire = lambda shapes: tailor.hard(out, shapes, '#C09A4A', 'head', 0, 'metal')
    for s in (1, -1):
        tailor.hard(out, [tube([(0.1005, 0.0175), (0.1035, 0.0175)], 12, 1.6965, s * 0.031)], '#191D20', 'head', 0.001,
                    'metal')
        wire([tube([(0.0990, 0.0192), (0.1015, 0.0192)], 12, 1.6965, s * 0.031)])
        wire([peg((0.100, 1.702, s * 0.048), (0.004, 1.702, s * 0.079), 0.0016, 5)])
    wire([peg((0.1025, 1.701, -0.014), (0.1025, 1.701, 0.014), 0.0016, 5)])
