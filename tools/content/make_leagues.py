"""The arena's leagues, as the service tells them to the game."""
import json

import goods as G
from tables import nice, put

OPEN_END = 999_999


def divisions(start, end, below, prizes, places):
    """Equal parts of a league's trophies, the lowest first. Their prizes rise from those of the league below."""
    rows = []
    for n, (name, share) in enumerate(G.DIVISIONS):
        first, after = (start + round((end - start) * part / len(G.DIVISIONS)) for part in (n, n + 1))
        diamonds, tags = (nice(low + (high - low) * share) for low, high in zip(below, prizes))
        rows.append({"name": name, "minScore": first, "maxScore": after - 1, "positionWin": places[0],
                     "positionLose": places[1],
                     "resetRewards": {f"item_{G.DIAMOND}": str(diamonds), f"item_{G.TAG}": str(tags)}})
    return rows


def make():
    starts = [league[2] for league in G.LEAGUES]
    ends = starts[1:] + [starts[-1] + 3 * (starts[-1] - starts[-2])]
    below = [(0, 0)] + [league[3] for league in G.LEAGUES]
    leagues = [{"name": name, "bonus": percent / 100, "divisions": divisions(start, end, low, prizes, places)}
               for (name, percent, start, prizes, places), end, low in zip(G.LEAGUES, ends, below)]
    leagues[-1]["divisions"][-1]["maxScore"] = OPEN_END
    put("Leagues", json.dumps({
        "told": {
            "leagues": leagues, "ranking": [n * G.RANK_TAGS for n in range(G.RANKS_OF_HUNTERS)],
            "events": G.MATCH_POINTS,
            "leagueData": {key: str(value) for key, value in G.MATCH.items()},
        },
        "places": [{"tags": tags, "trophies": trophies} for tags, trophies in G.PLACES],
        "tagsForPoints": G.TAGS_FOR_POINTS,
    }, indent=1))
