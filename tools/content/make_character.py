"""Equipment, perks, camouflage, decals, and the arena with its bots."""
import goods as G
from tables import nice, table


def make_equipment():
    rows = []
    for part, (key, factor) in enumerate(G.PARTS, 1):
        for order, (rating, (tags, diamonds), rank) in enumerate(zip(G.RATINGS, G.PRICES, G.RANKS)):
            row = {
                "id": len(rows) + 1, "equipment_type": part, "eq_order": order, "name_id": f"wear_{key}_{order}",
                "equipment_id": f"{key}_{order}", "equipment_rating": round(rating * factor / 5) * 5,
                "cost1_id": G.TAG, "cost1_amount": nice(tags * factor) if tags else 0,
                "equipment_upgrade_id": 1 + order // 2, "pvp_rank_req": rank,
            }
            if diamonds:
                row.update({"cost2_id": G.DIAMOND, "cost2_amount": nice(diamonds * factor)})
            rows.append(row)
    table("pvpequipment", rows, "Seven parts, five pieces each; order 0 is free")

    rows = []
    for level in range(1, 16):
        row = {"upgrade_level": level}
        for route, (bonus, first, rise, minutes) in enumerate(G.ROUTES, 1):
            row.update({
                f"upgrade_cost_{route}": first + rise * (level - 1),
                f"upgrade_bonus_{route}": round(bonus * level / 15),
                f"upgrade_time_{route}": 0 if level < 3 else round(minutes * (level / 15) ** 2),
            })
        rows.append(row)
    table("pvpequipmentupgrades", rows,
          "Three routes; the bonus is the whole gain at that level, the time is in minutes")

    for name, picture, entries, about in (
        ("pvpcamouflage", "pattern_id", G.CAMOUFLAGE, "Paint: 1 damage, 2 fire rate"),
        ("pvpdecals", "decal_id", G.DECALS, "Decals: 1 rating, 2 respawn time"),
    ):
        rows = [{"id": n + 1, "buff_type": kind, "buff_amount": amount, "buff_duration": hours, "pvp_rank_req": rank,
                 "cost_id": item, "cost_amount": price, picture: n}
                for n, (kind, amount, hours, rank, item, price) in enumerate(entries)]
        table(name, rows, about)


def at_level(perk, level):
    """Its values, which rise evenly from level 1 to 15."""
    columns = ["passive_effect", "proc_chance", "proc_effect", "proc_effect_duration"]
    return {column: round(pair[0] + (pair[1] - pair[0]) * (level - 1) / 14, 1) for column, pair in zip(columns, perk)
            if pair}


def make_perks():
    lasting, passing = [], []
    for kind, perk in enumerate(G.PERKS, 1):
        for level in range(1, 16):
            lasting.append({"id": len(lasting) + 1, "perk_id": kind, "level_id": level, **at_level(perk, level)})
        for level, minutes in enumerate(G.CARD_MINUTES, 1):  # as good as a lasting one of three times its level
            values = {"temporary_" + column: value for column, value in at_level(perk, level * 3).items()}
            passing.append({"id": len(passing) + 1, "perk_id": kind, "level_id": level, **values,
                            "temporary_perk_duration": minutes})
    table("pvpperks", lasting, "Twelve perks in fifteen levels")
    table("temporarypvpperks", passing, "The same perks as cards that run out; duration in minutes")
    levels = [{"level_id": level, "required_xp": -1 if level == 15 else nice(100 * 1.28 ** (level - 1)),
               "merge_xp": nice(60 * 1.45 ** (level - 1))} for level in range(1, 16)]
    table("pvpperklevels", levels, "Experience to leave a level, and what a card of it is worth to another")
    slots = [{"id": slot, "er_required": rating} for slot, rating in enumerate(G.PERK_SLOTS, 1)]
    table("pvpperkslots", slots, "Rating that opens a slot")


def make_arena():
    rows = []
    for n, (rifle, parts, rating, (shot, turn, aim, pause), view, perks, levels) in enumerate(G.BOTS, 1):
        rows.append({
            "ai_id": n, "weapon_id": rifle, "upgrades_level": parts, "equipment_rating_min": rating[0],
            "equipment_rating_max": rating[1], "shoot_delay": shot, "rotation_speed": turn, "aiming_time": aim,
            "scan_rate": view,
            "rotation_min_angle": 15, "rotation_max_angle": 35, "scan_delay": pause,
            "pvp_ranks": [2 * n - 2, 2 * n - 1, 2 * n], "perk_amount": perks,
            "pvp_perks_id": [6, 10, 12] if n < 3 else [6, 7, 10, 11, 12] if n < 5 else [6, 7, 9, 10, 11, 12],
            "pvp_perks_level": levels,
        })
    table("pvpai", rows, "Bots from harmless to not")
    leagues = [{"league_id": n, "spawn_chance_league": weights} for n, weights in enumerate(G.LEAGUE_BOTS, 1)]
    table("leagueai", leagues, "Which bots a league meets")
    table("pvpbotnames", [{"bot_name": name} for name in G.BOT_NAMES], "Names of bots")
    ranks = [{"id": n, "image_id": n, "rank_range_min": n * G.RANK_TAGS, "rank_range_max": (n + 1) * G.RANK_TAGS - 1}
             for n in range(G.RANKS_OF_HUNTERS)]
    table("pvprank", ranks, "Tags to earn for each rank")


def make():
    make_equipment()
    make_perks()
    make_arena()
