"""Every hunt of the game, one a line:

    target  kills/animals  organ  seconds  place+distance  [extras]  [asks]  [hour]

organ: any, head, heart, lung, brain; other kills do not count. seconds: 0 has no clock. place: one of the map's
three player positions, or four on the first map, never that of the hunt before; distance n near, m middle, f far.
extras: +runner or +2runner walk along and are not wanted.
asks: zoom, steady, heat, mag, fast = the rifle needs that part built up a little.
hour: evening, night, morning, noon, storm = the hunt's text speaks of it; all others get one from make_hunts.py.

The story has thirty hunts a map: a new one takes the place of another. What it pays follows from model.py, its text is
missionDescription_t<map>_<number> in assets/Texts."""

STORY = ["""
runner 1/1 brain 0 1n
grazer 1/3 lung 0 2n
grazer 2/4 any 0 3m
runner 3/3 any 0 2n
shieldhorn 3/4 any 0 4m
grazer 3/6 any 150 2m zoom
runner 2/4 head 0 1n fast
husk 2/2 any 0 4n mag
shieldhorn 3/4 any 0 1m steady
ridgeback 2/2 any 0 2m zoom
grazer 2/6 heart 0 3n heat
runner 4/4 any 150 4n mag
grazer 3/5 any 0 1f zoom
grazer 3/6 any 165 2m
shieldhorn 3/5 lung 0 3m heat
ridgeback 2/3 any 0 4f +2grazer zoom
runner 3/4 any 120 2n fast morning
husk 4/4 any 0 3n mag
grazer 3/5 head 0 4m steady
shieldhorn 3/4 any 0 2m steady
ridgeback 3/4 lung 0 3m heat
runner 4/5 any 0 1m +2shieldhorn fast
grazer 3/7 any 150 3f zoom
shieldhorn 3/5 heart 0 2m steady
ridgeback 3/3 any 0 1m mag
husk 5/5 any 0 2n mag
runner 4/6 head 0 3n fast
grazer 3/7 heart 0 4f heat
shieldhorn 3/7 any 180 1m
ridgeback 2/3 any 0 2m +2runner
""", """
wader 2/5 any 0 1n
grazer 3/7 any 0 3m
runner 3/3 any 0 2n
longneck 2/5 any 0 3n
shieldhorn 3/5 any 0 1m steady
wader 2/5 any 120 2m zoom
husk 3/3 any 0 3n mag
ridgeback 2/2 any 0 2m heat
wader 2/6 head 0 1n fast
runner 4/5 any 0 3n mag
longneck 3/5 lung 0 2f zoom
grazer 4/7 any 150 1m
shieldhorn 3/5 head 0 3m steady
husk 5/5 any 0 2n mag
ridgeback 2/3 any 0 1m +2wader
wader 4/6 any 120 3f zoom
runner 3/5 brain 0 2n heat
longneck 2/3 any 0 1f
grazer 3/6 lung 0 3m heat
ridgeback 3/3 any 0 2m fast
shieldhorn 3/5 any 180 1m heat
wader 3/7 head 0 2m steady
husk 6/6 any 0 3n fast morning
longneck 3/5 heart 0 1f zoom
runner 5/6 any 120 2n mag
ridgeback 3/4 lung 0 3m heat night
grazer 3/7 any 165 2m
longneck 3/5 brain 0 1f zoom
shieldhorn 3/6 heart 0 3m steady
ridgeback 3/3 any 0 2m +2wader
""", """
clubtail 3/4 any 0 1m
sailback 2/2 any 0 3m
runner 4/4 any 0 2n morning
wader 3/7 any 0 1m
grazer 3/5 any 0 3m steady evening
shieldhorn 3/4 any 150 1m fast noon
clubtail 3/6 lung 0 2m heat
husk 4/4 any 0 3n mag
wader 3/8 any 0 1f zoom evening
sailback 3/4 heart 0 2m heat noon
runner 5/6 any 120 3n fast
longneck 2/4 any 0 1f
clubtail 3/4 any 0 2m steady
grazer 3/7 head 0 3m steady evening
sailback 3/3 any 0 1m
husk 6/6 any 0 2n mag
shieldhorn 3/5 heart 0 3f zoom
wader 4/9 any 120 1m fast
clubtail 3/5 any 0 2m
sailback 3/4 brain 0 3f +3grazer zoom
runner 5/7 head 0 1n steady
longneck 3/5 lung 0 2f heat
sailback 2/3 any 150 1m fast
clubtail 4/6 heart 0 3m heat
husk 7/7 any 0 2n mag
grazer 3/8 any 165 1f zoom
shieldhorn 4/7 brain 0 3m steady
wader 4/9 head 0 2f zoom
clubtail 3/5 any 150 1m fast
sailback 3/3 any 0 2m +2runner evening
""", """
tusker 3/5 any 0 1m
grazer 3/8 any 0 3m
longtooth 3/3 any 0 2n
runner 5/5 any 0 1n fast
tusker 3/6 any 0 3m steady
clubtail 3/5 any 150 1m heat
longtooth 3/3 any 0 3n fast
husk 5/5 any 0 2n mag
tusker 3/5 lung 0 1f zoom
grazer 3/7 heart 0 2m heat
longtooth 4/5 any 0 1n +2grazer
longneck 2/5 any 0 3m zoom
tusker 3/7 any 180 2m
ridgeback 2/2 any 0 1m steady night
longtooth 3/4 head 0 3n steady
clubtail 3/4 lung 0 2m heat
runner 6/7 any 120 1n fast
tusker 3/6 heart 0 3f zoom
husk 7/7 any 0 2n mag
longtooth 3/3 any 0 1m steady
grazer 3/9 any 150 2f zoom storm
ridgeback 3/4 brain 0 3m heat
tusker 3/5 any 0 1m fast
longtooth 3/4 lung 0 2n heat
clubtail 3/6 any 165 3m mag
tusker 3/5 head 0 1f steady storm
runner 5/8 brain 0 2n steady
longneck 3/5 heart 0 3f zoom
ridgeback 3/3 any 0 1m
longtooth 3/4 heart 0 2m +2tusker heat
""", """
thornback 3/4 any 0 1m
runner 5/6 any 0 3n
longtooth 3/3 any 0 2n
tyrant 2/2 any 0 1m
thornback 3/4 any 0 3m steady
sailback 2/3 any 150 1m fast
husk 6/6 any 0 2n mag
grazer 4/7 any 0 3f zoom
thornback 3/4 lung 0 1m heat
tyrant 3/4 heart 0 2m +2thornback heat
clubtail 3/5 any 165 3m
longtooth 3/4 any 0 1n fast
thornback 3/6 heart 0 2f zoom
sailback 3/4 brain 0 3m heat noon
tyrant 2/3 any 0 1m steady
husk 6/8 any 0 2n mag
shieldhorn 3/6 any 120 3m evening
thornback 3/7 head 0 1m steady
tyrant 3/3 any 0 2m
longneck 3/6 lung 0 3f zoom
runner 7/8 any 120 1n fast
longtooth 3/4 brain 0 2n heat
thornback 3/6 any 165 3m steady
tyrant 3/4 lung 0 1f +3grazer zoom
tusker 3/5 heart 0 2m mag
sailback 3/4 any 150 3m fast
husk 5/9 any 0 1n mag
tyrant 3/4 head 0 2m steady
thornback 3/7 heart 0 3f heat night
tyrant 3/3 any 0 1m
"""]

# Ten hunts a map that come back for ever, each with a task of its own. Same notation;
# who seeks a longjaw dives into the reef, which has the place 1 only.
WANTED = ["""
grazer 3/5 any 0 1m
runner 3/4 head 0 2n
shieldhorn 3/5 lung 0 3m
ridgeback 3/3 any 0 1m
grazer 4/6 any 120 2m
runner 4/5 any 90 3n
shieldhorn 3/5 any 120 2m
grazer 3/6 heart 0 3m
ridgeback 3/4 any 0 3m
runner 3/5 brain 0 1n
""", """
wader 3/7 any 0 1m
runner 3/4 brain 0 2n
longneck 2/4 any 0 3f
ridgeback 3/4 lung 0 1m
grazer 4/6 any 120 2m
shieldhorn 3/5 heart 0 3m
shieldhorn 3/5 any 120 2m
longneck 3/5 lung 0 1f
ridgeback 3/4 any 0 3m
runner 4/5 any 90 1n
""", """
clubtail 3/5 any 0 1m
sailback 2/3 any 0 2m
wader 3/7 head 0 3f
runner 5/6 any 90 1n
shieldhorn 3/5 any 120 2m
clubtail 3/5 lung 0 3m
sailback 3/4 heart 0 1m
grazer 3/7 heart 0 2m
longjaw 3/4 any 0 1n
wader 3/7 any 120 1m
""", """
tusker 3/5 any 0 1m
longtooth 3/4 head 0 2n
grazer 3/7 any 0 3m
clubtail 3/5 any 120 1m
ridgeback 3/4 lung 0 2m
longtooth 4/5 any 90 3n
tusker 3/5 lung 0 1f
runner 5/6 any 90 2n
longjaw 3/4 lung 0 1n
clubtail 3/6 heart 0 1m
""", """
thornback 3/5 any 0 1m
tyrant 2/2 any 0 2m
longtooth 3/4 brain 0 3n
longjaw 4/4 any 0 1n
thornback 3/5 lung 0 2f
runner 5/7 any 90 3n
tyrant 3/4 lung 0 1m
clubtail 3/5 any 120 2m
tusker 3/5 heart 0 3m
thornback 3/6 any 120 1m
"""]

# Survival: who comes in waves 1, 2 and 3 of each map. Predators only: a run ends when all are dead, and prey runs
# away. No husks: the mode has no room for them.
SURVIVAL = [
    (["runner"], ["runner", "runner", "ridgeback"], ["runner", "ridgeback"]),
    (["runner"], ["runner", "ridgeback"], ["ridgeback", "ridgeback", "runner"]),
    (["runner"], ["runner", "sailback"], ["ridgeback", "sailback"]),
    (["longtooth"], ["longtooth", "runner"], ["longtooth", "ridgeback"]),
    (["longtooth"], ["longtooth", "sailback"], ["longtooth", "tyrant"]),
]

# Extermination: three hunts a map, one wave without end, against the clock; the third animal only comes to the last.
# Predators and husks only: prey would run away before the player sees it.
EXTERMINATION = [
    ["husk", "runner", "ridgeback"], ["husk", "runner", "ridgeback"], ["husk", "runner", "sailback"],
    ["husk", "longtooth", "ridgeback"], ["husk", "longtooth", "tyrant"],
]

# Daily hunt: two or three a premium rifle, played with that rifle fully built: (rifle, mode, hunt id, kills, seconds).
DAILY = [
    (6, "Mission", 14, -1, 150), (6, "Wanted", 9, -1, 120), (6, "Extermination", 1, 10, 120),
    (9, "Mission", 36, -1, 150), (9, "Wanted", 20, -1, 120), (9, "Extermination", 5, 10, 120),
    (15, "Mission", 22, -1, 150), (15, "Wanted", 24, -1, 120), (15, "Extermination", 8, 10, 150),
    (12, "Mission", 29, -1, 150), (12, "Wanted", 38, -1, 120), (12, "Extermination", 11, 12, 120),
    (1, "Mission", 30, 3, 150), (1, "Wanted", 46, -1, 120), (1, "Extermination", 14, 10, 150),
]
