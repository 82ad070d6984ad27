"""Lays the routes of a map's animals on its ground: lay_routes <Map>, from the script "routes" beside this file.

Reads models/<Map>.glb (Ground; Solid, Rock and Cliffs stand on it) and writes templates/maps/<Map>Routes.yaml. Each
place of the player gets the routes that missions name: a small loop where animals graze, ways to dead ends out of
sight, where prey escape, and ways to the player for hunters, who come in his view. Nothing leads through water, things,
bushes or up too steep a slope.
"""
import heapq, os, sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from kit import *
import canyon, harbour, outpost, temple, valley
from pack import Glb

MAPS = dict(Map1Harbor=harbour, Rev2Edid=valley, Map3Desert=canyon, Map4Temple=temple, Map5Base=outpost)
CELL = 1.0  # metres
WALK_SLOPE, ROOM, HEAD = 0.55, 2, 4.5  # rise a metre; cells to the nearest thing; free metres above the ground
BUSH = 1.5  # metres; leaves that hang higher are pushed aside
STEP = 0.75  # metres, from one cell to the next
EYE = 1.7
IN_VIEW, TURN = 70, 66  # of a hunter's run the last metres are seen, within so many degrees to either side
RUSH_IN_VIEW, COVER = 150, 30  # of a rush nearly all: it begins so many metres behind the edge of what the player sees

# route: metres from the player, degrees to the right of his view (where his rifle covers the near ground), radius
CALM = {
    1: (64, -13, 12), 2: (85, -10, 14), 3: (112, -6, 14), 4: (140, -12, 15), 5: (170, -4, 15), 6: (205, -16, 16),
    7: (242, -6, 16),
}
BOSS = {8: (100, -7, 17)}
RUSH = {11: (85, -25, 9), 12: (95, 18, 9), 13: (105, -45, 9), 14: (118, 5, 9), 15: (130, -20, 9), 16: (145, 30, 9)}
FIRST = {20: (49, -18, 6)}  # of a new player: near, seen at once and all the way as its animal comes


def read(path):
    """Triangles of each mesh in the game's axes."""
    file, out = Glb(path), {}
    for mesh in file.json['meshes']:
        found = []
        for part in mesh['primitives']:
            p = file.numbers(part['attributes']['POSITION']).astype(float) * (-1, 1, 1)
            found.append(p[file.numbers(part['indices']).ravel()].reshape(-1, 3, 3))
        out[mesh['name']] = np.concatenate(found)
    return out


class Land:
    """Where animals can walk, in square cells."""

    def __init__(self, meshes, x0, x1, z0, z1, lowest):
        def made(t):
            return tree(t.reshape(-1, 3), np.arange(len(t) * 3).reshape(-1, 3))

        self.ground = made(meshes['Ground'])
        self.solid = made(np.concatenate([meshes[name] for name in ('Solid', 'Rock', 'Cliffs') if name in meshes]))
        self.x0, self.z0 = x0, z0
        self.wide, self.long = int((x1 - x0) / CELL), int((z1 - z0) / CELL)
        self.high = np.full((self.wide, self.long), -9.0)
        free = np.zeros((self.wide, self.long), bool)
        for i in range(self.wide):
            for j in range(self.long):
                x, z = self.middle((i, j))
                hit = self.ground.ray_cast(Vector((x, 300, z)), Vector((0, -1, 0)))
                if hit[0] is None or hit[0].y < lowest:
                    continue
                self.high[i, j] = hit[0].y
                rays = [(0.3, (0, 1, 0), HEAD)]
                rays += [(0.9, (a, 0, b), CELL * math.hypot(a, b)) for a in (-1, 0, 1) for b in (-1, 0, 1) if a or b]
                free[i, j] = all(
                    self.solid.ray_cast(Vector((x, hit[0].y + up, z)), Vector(way), far)[0] is None
                    for up, way, far in rays
                )
        self.keep_off(meshes['Solid'], free, HEAD)
        soft = np.ones_like(free)
        for name in ('Bushes', 'Trees'):
            if name in meshes:
                self.keep_off(meshes[name], soft, BUSH)
        soft = self.shrunk(soft, 1)
        rise = np.maximum(*(abs(np.gradient(self.high, CELL, axis=k)) for k in (0, 1)))
        steps = [abs(self.high - np.roll(self.high, by, axis)) for by in (-1, 1) for axis in (0, 1)]
        free &= (rise < WALK_SLOPE) & (np.maximum.reduce(steps) < STEP)
        self.free = self.shrunk(free, ROOM) & soft  # also what stands in a closed house, but no way leads there
        self.wide_open = self.shrunk(free, 2 * ROOM) & soft

    def keep_off(self, triangles, free, high):
        """Thin things that stand between the rays, posts and trees, and bushes, which hide nobody for long: found
        along their edges."""
        for a, b in zip(triangles.transpose(1, 0, 2), np.roll(triangles, -1, 1).transpose(1, 0, 2)):
            steps = np.ceil(np.linalg.norm(b - a, axis=1) / 0.6).clip(1, 60)
            for k in range(int(steps.max()) + 1):
                on = k <= steps
                x, y, z = (a[on] + (b - a)[on] * (k / steps[on])[:, None]).T
                i, j = ((x - self.x0) / CELL).astype(int), ((z - self.z0) / CELL).astype(int)
                inside = (i >= 0) & (i < self.wide) & (j >= 0) & (j < self.long)
                i, j, y = i[inside], j[inside], y[inside]
                up = y - self.high[i, j]
                free[i[(up > 0.4) & (up < high)], j[(up > 0.4) & (up < high)]] = False

    @staticmethod
    def shrunk(free, by):
        out = free.copy()
        for i in range(-by, by + 1):
            for j in range(-by, by + 1):
                if i * i + j * j <= by * by + 1:
                    out &= np.roll(free, (i, j), (0, 1))
        return out

    def cell(self, x, z):
        return int((x - self.x0) / CELL), int((z - self.z0) / CELL)

    def middle(self, cell):
        return self.x0 + (cell[0] + 0.5) * CELL, self.z0 + (cell[1] + 0.5) * CELL

    def holds(self, cell):
        return 0 <= cell[0] < self.wide and 0 <= cell[1] < self.long and self.free[cell]

    def is_clear(self, a, b, where=None):
        """Straight on from one cell to another."""
        where = self.free if where is None else where
        n = max(abs(a[0] - b[0]), abs(a[1] - b[1]), 1) * 2
        k = np.linspace(0, 1, n + 1)
        i, j = (np.round(a[c] + (b[c] - a[c]) * k).astype(int) for c in (0, 1))
        return bool(where[i, j].all()) and self.is_free_between(a, b)

    def is_free_between(self, a, b):
        """Nothing stands in the straight line from one to the other, whatever the ground does below it."""
        start, end = (Vector((x, self.high[c] + 0.7, z)) for c in (a, b) for x, z in [self.middle(c)])
        way = end - start
        if way.length < 0.1:
            return True
        aside = way.cross(Vector((0, 1, 0))).normalized() * 0.5
        starts = (start + aside, start - aside, start + Vector((0, 0.5, 0)))
        return all(self.solid.ray_cast(p, way.normalized(), way.length)[0] is None for p in starts)

    def sees(self, eye, cell, up=0.9):
        x, z = self.middle(cell)
        to = Vector((x, self.high[cell] + up, z)) - Vector(eye)
        way, far = to.normalized(), to.length
        rail = 4  # it hides nobody, unlike the edge of his own hill
        return all(
            t.ray_cast(Vector(eye) + way * past, way, far - past)[0] is None
            for t, past in ((self.ground, 0.1), (self.solid, rail))
        )

    def ways_from(self, start, where=None):
        """Metres on foot from a cell, or the nearest of some, to all others, and the cell before each."""
        where = self.free if where is None else where
        starts = start if isinstance(start, list) else [start]
        far, before, open_ = np.full(self.free.shape, np.inf), {}, [(0.0, c) for c in starts]
        for c in starts:
            far[c] = 0
        steps = [(i, j, math.hypot(i, j) * CELL) for i in (-1, 0, 1) for j in (-1, 0, 1) if i or j]
        while open_:
            d, c = heapq.heappop(open_)
            if d > far[c]:
                continue
            for i, j, long in steps:
                n = (c[0] + i, c[1] + j)
                if self.holds(n) and where[n] and d + long < far[n] - 1e-9:
                    far[n] = d + long
                    before[n] = c
                    heapq.heappush(open_, (far[n], n))
        return far, before

    def corners(self, before, start, end, where=None):
        """The way from start to end with as few corners as possible."""
        way = [end]
        while way[-1] != start:
            way.append(before[way[-1]])
        way, out, i = way[::-1], [start], 0
        while i < len(way) - 1:
            k = next(k for k in range(len(way) - 1, i, -1) if k == i + 1 or self.is_clear(way[i], way[k], where))
            out.append(way[k])
            i = k
        return self.eased(out, where)

    def eased(self, way, where=None):
        """Two corners near each other become one: animals slow down at each."""
        reach = sorted(((i, j) for i in range(-7, 8) for j in range(-7, 8)), key=lambda o: math.hypot(*o))
        way, i = list(way), 1
        while i < len(way) - 2:
            (a, b), (c, d) = way[i], way[i + 1]
            if math.dist(way[i], way[i + 1]) < 11:
                for x, y in reach:
                    new = ((a + c) // 2 + x, (b + d) // 2 + y)
                    if (
                        self.holds(new)
                        and self.is_clear(way[i - 1], new, where)
                        and self.is_clear(new, way[i + 2], where)
                    ):
                        way[i : i + 2] = [new]
                        i = max(i - 2, 0)
                        break
            i += 1
        return way


class Layer:
    def __init__(self, land, place, seed):
        self.land, self.rng, self.place = land, np.random.RandomState(seed), place
        self.x, self.z = place['at']
        self.eye = (self.x, land.high[land.cell(self.x, self.z)] + EYE, self.z)
        self.seen = {}
        for where in (self.in_view(), land.free):
            self.open_way = where
            start = self.near_player()
            if start:
                self.home, self.before_home = land.ways_from(start, where)  # metres to the player
                if (np.isfinite(self.home) & (self.home > 2 * IN_VIEW)).any():
                    break
            print('no way to the player in his view: the map should give one')
        assert start, f'nobody can reach the player at {place["at"]}'
        self.watched = self.in_view(RUSH_IN_VIEW)
        self.rush_home, self.before_rush_home = land.ways_from(start, self.watched)
        self.rush_home[self.rush_home < IN_VIEW + 20] = np.inf  # there it has long been seen
        self.cover = land.ways_from([tuple(c) for c in np.argwhere(np.isfinite(self.rush_home))])[0]
        self.linked = np.isfinite(land.ways_from(start)[0])

    def sees(self, cell):
        if cell not in self.seen:
            self.seen[cell] = self.land.sees(self.eye, cell)
        return self.seen[cell]

    def aside(self, cell):
        """Degrees to the right of the middle of the player's view."""
        x, z = self.land.middle(cell)
        return (math.degrees(math.atan2(x - self.x, z - self.z)) - self.place['yaw'] + 180) % 360 - 180

    def in_view(self, far=IN_VIEW):
        """Where hunters run home: near the player only what he sees and can turn to."""
        out, reach = self.land.free.copy(), far + 10
        for i in range(-reach, reach + 1):
            for j in range(-reach, reach + 1):
                c = self.land.cell(self.x + i, self.z + j)
                if 5 < math.hypot(i, j) < reach and self.land.holds(c):
                    out[c] = abs(self.aside(c)) < self.place.get('turn', TURN) and self.sees(c)
        return out

    def near_player(self):
        """Where the last run begins: on foot and straight on to the player, a little more than a leap away."""
        best = None
        for i in range(-34, 35):
            for j in range(-34, 35):
                c = self.land.cell(self.x + i, self.z + j)
                d = math.hypot(i, j)
                if 15 < d < 34 and self.land.holds(c) and self.runs_home(c):
                    ahead = math.cos(math.atan2(i, j) - math.radians(self.place['yaw']))
                    score = abs(d - 22) - 14 * ahead
                    best = min(best or (score, c), (score, c))
        return best and best[1]

    def runs_home(self, cell):
        """To within 8 metres of the player, without a step higher than an animal climbs."""
        x, z = self.land.middle(cell)
        d = math.hypot(x - self.x, z - self.z)
        k = np.linspace(0, 1 - 8 / d, int(d))
        cells = [self.land.cell(x + (self.x - x) * t, z + (self.z - z) * t) for t in k]
        return all(self.land.holds(c) and self.open_way[c] for c in cells)

    def loop(self, far, aside, radius, in_sight=True, room=None, least=-99, linked=None):
        """Five or six places where to stand, around the wanted middle and not below
        'least'; tried until all legs are free."""
        room, best = self.land.free if room is None else room, None
        is_strict = linked is None and not in_sight  # from where a hunter soon comes into view
        linked = self.cover < COVER if is_strict else self.linked
        far = min(far, self.place.get('deepest', far))
        for attempt in range(60000):
            if attempt > 8000 and best:
                break
            spread = min(1.0, 0.15 + attempt / 2500)
            a = math.radians(self.place['yaw'] + aside + self.rng.uniform(-1, 1) * spread * (38 if in_sight else 180))
            d = far + self.rng.uniform(-26, 26 if in_sight else 50) * spread
            n, r = (self.rng.randint(4, 7) if in_sight else 3), radius * self.rng.uniform(0.6, 1.2)
            flat, turn, lean = self.rng.uniform(0.4, 1), self.rng.uniform(0, TAU), self.rng.uniform(0, TAU)
            x, z = self.x + math.sin(a) * d, self.z + math.cos(a) * d
            points = []
            for k in range(n):
                b = turn + TAU * k / n + self.rng.uniform(-0.2, 0.2)
                u, v = math.cos(b) * r, math.sin(b) * r * flat
                points.append(
                    self.land.cell(
                        x + u * math.cos(lean) - v * math.sin(lean), z + u * math.sin(lean) + v * math.cos(lean)
                    )
                )
            if min(math.dist(points[k - 1], points[k]) for k in range(n)) < 0.6 * radius:
                continue
            if in_sight and far < 95 and max(map(self.aside, points)) > 2:
                continue
            if not all(self.land.holds(c) and linked[c] and self.land.high[c] >= least for c in points):
                continue
            if not all(self.land.is_clear(points[k - 1], points[k], room) for k in range(n)):
                continue
            if sum(self.sees(c) == in_sight for c in points) < (n if not in_sight else n - 1):
                continue
            score = abs(d - far) + 1.5 * abs(math.degrees(a) - self.place['yaw'] - aside) - 12 * flat - 2 * n - r
            best = min(best or (score, points), (score, points))
            if attempt > 1500:
                break
        if not best and is_strict:
            return self.loop(far, aside, radius, in_sight, room, least, self.linked)
        assert best, f'no room for a loop {far} m from {self.place["at"]}'
        return best[1]

    def away(self, start):
        """Where prey flee: not past the player, nor nearer to him than they stood."""
        x, z = (self.land.x0 + (np.arange(self.land.wide) + 0.5) * CELL,
                self.land.z0 + (np.arange(self.land.long) + 0.5) * CELL)
        far = np.hypot(*np.meshgrid(x - self.x, z - self.z, indexing='ij'))
        return self.land.free & (far > far[start] - 6)

    def exits(self, start, wanted, known):
        """Dead ends out of sight, in different directions, some 20 to 40 seconds of running away."""
        for room in (self.away(start), self.land.free):
            far, before = self.land.ways_from(start, room)
            out = self.exits_in(room, start, far, before, wanted, known)
            if out:
                break
        return out

    def exits_in(self, room, start, far, before, wanted, known):
        out = []
        places = [tuple(c) for c in np.argwhere((far > 150) & (far < 330) & self.land.free)]
        self.rng.shuffle(places)
        for want in wanted:
            best = None
            for c in map(tuple, places[:900]):
                x, z = self.land.middle(c)
                apart = min([math.dist(c, o) for o in known] or [99])
                if apart < 35 or math.hypot(x - self.x, z - self.z) < 70:
                    continue
                score = abs(far[c] - want) - 0.25 * min(apart, 160)
                if (best is None or score < best[0]) and not self.sees(c):
                    best = (score, c)
            if best:
                known.append(best[1])
                out.append(self.land.corners(before, start, best[1], room))
        return out

    def joins(self, start, exits):
        """Where one of the other places can join the ways out, straight on and away from the player."""
        room = self.away(start)
        out = []
        for k, ways in exits.items():
            for e, way in enumerate(ways):
                for step, c in enumerate(way[1:-1], 1):
                    if math.dist(start, c) > 12 and room[c] and self.land.is_clear(start, c, room):
                        out.append(f'../Exit{k}{e}_{step}')
                        break
        return out[:2]

    def attack(self, start, far, before, kind):
        """The way to the player: 15 to 25 seconds of running. Who stands nearer comes
        by a detour, but for a new player."""
        if kind is RUSH:
            return self.rush(start, far, before)
        if (0 if kind is FIRST else 115) < self.home[start] < np.inf:
            via = start
        else:
            both = far + self.home
            near = (far > 40) & (self.home > IN_VIEW) & self.land.free & np.isfinite(both)
            places = [tuple(c) for c in np.argwhere(near)]
            self.rng.shuffle(places)
            via = min(map(tuple, places[:2500]), key=lambda c: abs(both[c] - 135) + (0 if self.sees(c) else 25))
        return self.way_by(via, start, before, self.before_home, self.open_way)

    def rush(self, start, far, before):
        """It soon comes into view, and stays there."""
        both = far + self.rush_home
        places = [tuple(c) for c in np.argwhere(np.isfinite(both))]
        via = min(places, key=lambda c: abs(both[c] - 135) + 2 * far[c])
        return self.way_by(via, start, before, self.before_rush_home, self.watched)

    def way_by(self, via, start, before, before_home, where):
        back = {}  # the way home from there, the other way round
        c = via
        while c in before_home:
            back[before_home[c]] = c
            c = before_home[c]
        first = self.land.corners(before, start, via) if via != start else [start]
        return self.up_to_player(first + self.land.corners(back, via, c, where)[1:])

    def up_to_player(self, way):
        """Who would pass the player by on the way to where others begin their last run begins his before."""
        steps = []
        for k, (a, b) in enumerate(zip(way, way[1:])):
            for t in np.arange(0, 1, 1 / max(math.dist(a, b), 1)):
                c = tuple(int(round(a[n] + (b[n] - a[n]) * t)) for n in (0, 1))
                x, z = self.land.middle(c)
                steps.append((math.hypot(x - self.x, z - self.z), k, c))
        if min(steps)[0] > 15:
            return way
        near = next(((k, c) for d, k, c in steps if 15 < d < 24 and self.runs_home(c)), None)
        return way[: near[0] + 1] + [near[1]] if near else way

    def check(self, name, way):
        """The end of a hunter's run, a step at a time."""
        left = IN_VIEW
        for a, b in zip(way[:0:-1], way[-2::-1]):
            for t in np.arange(0, 1, 2 / max(math.dist(a, b), 2)):
                i, j = np.round(np.array(a) + (np.array(b) - a) * t).astype(int)
                is_seen = self.open_way[i - 1 : i + 2, j - 1 : j + 2].any()  # a pole may hide a step
                assert (
                    is_seen or left < math.dist(a, b) * t
                ), f'{name}: a hunter comes unseen, {self.land.middle((i, j))}'
            left -= math.dist(a, b)

    def route(self, name, points, kind):
        land, n = self.land, len(points)
        first = min(range(n), key=lambda k: (self.home[points[k]], k))
        points = points[first:] + points[:first]
        ways = {k: land.ways_from(points[k]) for k in (0, n // 2)}  # from two places of the loop
        ends, exits, attacks = [], {}, {}
        for k, (far, before) in ways.items():
            exits[k] = self.exits(points[k], (215,) if k == 0 else (230, 245), ends)
            attacks[k] = self.attack(points[k], far, before, kind)
        assert ends, 'no way out'
        # Right before it can leave the loop.
        start = f'forceStartIndex: yes, statrtIndex: {n - 1}' if kind is FIRST else ''
        lines = [f'  - name: {name}', f'    NavPointRoute: {{{start}}}', '    children:']
        joins = {k: self.joins(points[k], exits) for k in range(n) if k not in exits}

        def point(label, cell, kind, fields):
            x, z = land.middle(cell)
            x, z = x + self.rng.uniform(-0.3, 0.3), z + self.rng.uniform(-0.3, 0.3)  # never in line with an axis
            lines.append(
                f'    - {{name: {label}, at: [{x:.1f}, {land.high[cell]:.1f}, {z:.1f}], {kind}: {{{fields}}}}}'
            )

        def chain(label, way, kind):
            for k, c in enumerate(way[1:], 1):
                point(f'{label}_{k}', c, kind, f'nextPoints: ../{label}_{k + 1}' if k < len(way) - 1 else '')

        for k, c in enumerate(points):
            after = [f'../P{(k + 1) % n + 1}'] + [f'../Exit{k}{e}_1' for e in range(len(exits.get(k, [])))]
            after += joins.get(k, [])
            to = f', attackPoints: ../Attack{k}_1' if k in attacks else ''
            point(
                f'P{k + 1}',
                c,
                'NavPoint',
                f'nextPoints: [{", ".join(after)}]{to}, idle: yes' + ', stoppable: yes' * (k % 2 == 0),
            )
        for k in ways:
            for e, way in enumerate(exits[k]):
                chain(f'Exit{k}{e}', way, 'NavPoint')
            chain(f'Attack{k}', attacks[k], 'AttackPoint')
        for way in attacks.values():
            self.check(name, way)
        x, z = land.middle(points[0])
        long = [f'{sum(math.dist(a, b) for a, b in zip(way, way[1:])):.0f}' for way in attacks.values()]
        away = math.hypot(x - self.x, z - self.z)
        print(f'{name}: {away:.0f} m away, to the player {" ".join(long)} m, {len(ends)} exits')
        return lines


def lay(name, model, out):
    land = Land(read(model), *MAPS[name].AREA, getattr(MAPS[name], 'LOWEST', 0.8))
    lines = [
        f'# Made by tools/models/routes {name}: change that, or the map, and run it again.',
        f'name: Routes',
        'children:',
    ]
    for number, place in enumerate(MAPS[name].PLACES):
        layer = Layer(land, place, 100 + number)
        routes = {k: layer.loop(*v, least=place.get('least', {}).get(k, -99)) for k, v in CALM.items()}
        routes |= {k: layer.loop(*v, room=land.wide_open) for k, v in BOSS.items()}
        routes |= {k: layer.loop(*v, in_sight=False) for k, v in RUSH.items()}
        if number == 0:
            routes |= {k: layer.loop(*v) for k, v in FIRST.items()}
        known = ', '.join(f'{k}: Route{k}' for k in routes)
        lines += [
            f'- name: Routes{number}',
            f'  RouteHolder: {{spawnerNumber: {number}, navPointSpawnDict: {{{known}}}}}',
            '  children:',
        ]
        for k, points in routes.items():
            lines += layer.route(f'Route{k}', points, next(kind for kind in (CALM, BOSS, RUSH, FIRST) if k in kind))
    with open(out, 'w') as f:
        f.write('\n'.join(lines) + '\n')


if __name__ == '__main__':
    name = sys.argv[-1]
    assets = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../assets')
    lay(name, f'{assets}/models/{name}.glb', f'{assets}/templates/maps/{name}Routes.yaml')
