"""Crates, free boxes, the shop, its store products and the special offers."""
import goods as G
import model as M
import rifles as R
from make_rifles import BY_ID
from tables import nice, table

FIRST_SHOP_CRATE, TUTORIAL_CRATE = 32, 36


# ------------------------------------------------------------------ crates
def draws(perks, addons):
    """Weights of random levels. Places 0 and 6 of the perks belong to no card."""
    return {
        "random_item_type_1": "Perk", "random_item_chance_1": [0, *perks, 0, *perks], "random_item_limit_1": [0] * 6,
        "random_item_type_2": "Mod", "random_item_chance_2": addons, "random_item_limit_2": [0] * 5,
    }


def items(*entries):
    """(item, chance in percent, least, most) each"""
    row = {}
    for n, (item, chance, least, most) in enumerate(entries, 1):
        row.update({f"reward_id_{n}": item, f"reward_chance_{n}": chance, f"reward_amount_min_{n}": least,
                    f"reward_amount_max_{n}": most})
    return row


def cards(addons, perks=0):
    row = {}
    for n, kind in enumerate(["Mod"] * addons + ["Perk"] * perks, 1):
        row.update({f"item_type_{n}": kind, f"item_is_random_{n}": 1, f"item_amount_{n}": 1})
    return row


def between(low, high):
    return nice(low), nice(high)


def crate(id_, name, picture, chest, share, league=0, weight=0, hours=0):
    """A share of what a chest of the shop holds."""
    gold = chest.hunts * share * M.hunt(2)
    blueprints = [max(1, round(amount * share)) for amount in chest.blueprints]
    diamonds = [max(least, round(chest.diamonds * share * part)) for least, part in ((1, 0.1), (2, 0.25))]
    entries = [(G.GOLD, 100, *between(gold * 0.8, gold * 1.2)), (G.BLUEPRINT, 100, *blueprints),
               (G.DIAMOND, chest.luck, *diamonds)]
    if league:
        tags = share * (1 + picture) * (1 + 0.3 * league)
        entries.append((G.TAG, 100, *between(20 * tags, 30 * tags)))
    return {
        "id": id_, "lootbox_sprite_id": picture, "lootbox_league": league, "lootbox_name": name,
        "lootbox_chance": weight, "lootbox_price": chest.diamonds, "lootbox_time": hours,
        "video_time_reduction": G.VIDEO_TIME_CUT, **draws(chest.perk_weights, chest.addon_weights), **items(*entries),
        **cards(max(1, round(chest.addons * share)), max(1, round(chest.perks * share))),
    }


def make_crates():
    rows = []
    for league in range(1, 9):
        for (kind, picture, weight, hours, share), chest in zip(G.ARENA_CRATES, G.CHESTS):
            share *= 0.96 + 0.04 * league
            rows.append(crate(len(rows), "crate_" + kind, picture, chest, share, league, weight, hours))
    for picture, chest in enumerate(G.CHESTS):
        rows.append(crate(len(rows), chest.name, picture, chest, 1))
    blueprints = R.FIRST_LEVEL[0] + 2  # pays for the weapon level of the tutorial; the addon is the one that it fits
    rows.append({
        "id": TUTORIAL_CRATE, "lootbox_sprite_id": 1, "lootbox_league": 0, "lootbox_name": "crate_first",
        "lootbox_chance": 0, "lootbox_price": 0, "lootbox_time": 0, **draws([1, 0, 0, 0, 0], [0, 1, 0, 0, 0]),
        **items((G.BLUEPRINT, 100, blueprints, blueprints), (G.GOLD, 100, 500, 500), (G.DIAMOND, 100, 5, 5)),
        **cards(1),
    })
    table("lootbox", rows, "0 to 31: arena crates, four a league; 32 to 35: shop; 36: the tutorial's")

    rows = []
    for tier, (hunts, blueprints, diamonds) in enumerate(G.FREE_BOX, 1):
        gold = hunts * M.hunt(tier)
        rows.append({
            "id": tier - 1, "freebox_wait_time": G.FREE_BOX_SECONDS, "lootbox_sprite_id": 4,
            "lootbox_name": "freebox_name", "ad_bonus_gold": 1, "ad_bonus_item_amount": 1,
            "ad_premium_chance": 40, "ad_premium_loot_amount_min": 2, "ad_premium_loot_amount_max": 4,
            "ad_mod_chance": 30, "ad_common_mod_drop_chance": 60, "ad_uncommon_mod_drop_chance": 30,
            "ad_rare_mod_drop_chance": 9, "ad_epic_mod_drop_chance": 1, "ad_legendary_mod_drop_chance": 0,
            "ad_blueprint_chance": 30, "ad_blueprint_sniper_chance": 1, "ad_bluepprint_multiplier": 1,
            **draws([70, 25, 5, 0, 0], [65, 28, 7, 0, 0]),
            **items((G.GOLD, 100, *between(gold * 0.8, gold * 1.2)), (G.BLUEPRINT, 100, *blueprints),
                    (G.DIAMOND, 30, *diamonds)),
            **cards(1),
        })
    table("freebox", rows, "One free crate a tier")


# ------------------------------------------------------------------ shop and offers
PRODUCTS = []


def product(name, consumable=1):
    for variant in ("default", "v1", "v2", "v3"):
        bundle = f"hunt.{name}" + ("" if variant == "default" else "." + variant)
        PRODUCTS.append({"shop_item_id": name, "shop_item_id_var": variant, "bundle": bundle, "consumable": consumable})
    return name


def shop_row(id_, group, order, name, item, amounts, price, **more):
    """price: "20 d" for diamonds, "4000 g" for gold, "4.99 $" for dollars, or "video" """
    currency = {"$": "$", "o": "Watch Movie", "d": G.DIAMOND, "g": G.GOLD}[price[-1]]
    return {
        "id": id_, "group": group, "orderID": order, "name_text_id": name, "iap_item_id": item,
        "iap_item_quant": amounts, "cost_currency": currency,
        "cost_quant": 0 if price == "video" else float(price.split()[0]), "label_id": 0, "iap_type": 0,
        "no_ads": int(currency == "$"), **more,
    }


def make_shop():
    rows = []
    for order, (id_, item, diamonds) in enumerate(G.BOOSTS):
        rows.append(shop_row(id_, "Boosts", order, f"shopText_{id_ - 1}", item, 1, f"{diamonds} d"))
    groups = [("Gold", 101, "gold", G.GOLD, G.GOLD_PACKS), ("Diamonds", 201, "diamond", G.DIAMOND, G.DIAMOND_PACKS),
              ("PvPCurrency", 301, "pvpcurrency", G.TAG, G.TAG_PACKS)]
    for group, first, key, item, packs in groups:
        for order, (amount, price, label) in enumerate(packs):
            bought = product(f"{key}{order + 1}") if price.endswith("$") else None
            rows.append(shop_row(first + order, group, order, f"shop_{key}_{order + 1}", item, amount, price,
                                 label_id=label, iap_id=bought))
    gold = [nice(G.VIDEO_GOLD_HUNTS * M.hunt(tier)) for tier in range(1, 6)]
    rows += [
        shop_row(107, "Gold", 6, "shop_gold_video", G.GOLD, gold, "video"),
        shop_row(207, "Diamonds", 6, "shop_diamond_video", G.DIAMOND, G.VIDEO_DIAMONDS, "video"),
        shop_row(401, "Energy", 0, "shop_energy_full", G.ENERGY, M.ENERGY, f"{G.ENERGY_PRICE} d"),
        shop_row(402, "Energy", 1, "shop_energy_horde", G.HORDE, M.HORDE_ENERGY, f"{G.HORDE_PRICE} d"),
        shop_row(403, "Energy", 2, "shop_energy_video", G.ENERGY, G.VIDEO_ENERGY, "video"),
        shop_row(501, "Crates", 0, "freebox_name", 0, 1, "0 d", iap_type=1),
    ]
    for order, chest in enumerate(G.CHESTS, 1):
        rows.append(shop_row(501 + order, "Crates", order, chest.name, FIRST_SHOP_CRATE + order - 1, 1,
                             f"{chest.diamonds} d", label_id=int(order == 2)))
    table("shopitems", rows, "Shop rows; the order is their place in the tab")


def worth(goods, gun):
    """In dollars, at the prices of the shop."""
    total = sum(amount * (G.GOLD_DOLLARS if item == G.GOLD else G.WORTH[item] * G.DIAMOND_DOLLARS)
                for item, amount in goods)
    if gun:
        rifle = BY_ID[gun]
        total += rifle.diamonds * G.DIAMOND_DOLLARS if rifle.diamonds else rifle.gold * G.GOLD_DOLLARS
    return total


def make_offers():
    rows = []

    def offer(name, popup, dollars, tier, goods, gun=0, bosses=0):
        number = len(rows) + 1
        row = {
            "id": number, "IAP_ID": product(f"{name}{number}_pack", 0 if gun else 1), "popup_type": popup,
            "gun_id": gun, "increased_value": int(worth(goods, gun) / dollars * 2) / 2, "expected_price": dollars,
            "no_ads": "true", "duration": 48, "tier_lock": tier, "lock_head_hunting_id": bosses,
            "lock_gun_id": gun or None, "description_id": f"offer_{number}",
        }
        for n, (item, amount) in enumerate(goods, 1):
            row.update({f"item{n}_id": item, f"item{n}_amount": amount})
        rows.append(row)

    for gun, dollars, tier, diamonds, hunts in G.GUN_OFFERS:
        goods = [(G.DIAMOND, diamonds), (G.GOLD, nice(hunts * M.hunt(tier))), (G.BLUEPRINT, 20)]
        offer("gun", 0, dollars, tier, goods, gun=gun)
    for dollars, bosses, diamonds, gold in G.MONEY_OFFERS:
        offer("money", 1, dollars, min(5, bosses // 6 + 1), [(G.DIAMOND, diamonds), (G.GOLD, gold)], bosses=bosses)
    for dollars, tier, goods in G.ITEM_OFFERS:
        offer("items", 2, dollars, tier, goods)
    table("specialoffers", rows, "One at a time: premium rifle, rifle, money, things")


def make():
    make_crates()
    make_shop()
    make_offers()
    table("iaps", PRODUCTS, "Store products, four price variants each")
