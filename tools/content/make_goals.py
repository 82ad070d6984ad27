"""Daily missions and rewards, bounties, player levels, badge levels."""
import goods as G
import model as M
from tables import nice, table


def make_levels():
    """Player levels, with rewards that grow with the tier that a player has reached by then."""
    ads, rows = [], []
    for band in range(5):
        gold = nice(0.8 * M.hunt(band + 1))
        spin = [(0.4, G.GOLD, gold), (0.3, G.BLUEPRINT, 4 + band), (0.2, G.DIAMOND, 8 + 3 * band), (0.1, G.RARE_BOX, 1)]
        for chance, item, amount in spin:
            ads.append({"id": len(ads) + 1, "chance_reward": chance, "reward_id": item, "reward_amount": amount})
    for level in range(1, M.LEVELS + 1):
        band = min(4, (level - 1) // 8)
        item, amount = G.LEVEL_REWARDS[(level - 1) % len(G.LEVEL_REWARDS)]
        if item == G.GOLD:
            amount = nice(amount * M.hunt(band + 1))
        elif item != G.UNCOMMON_BOX:
            amount += band
        rows.append({
            "id_level": level, "exp_needed": M.LEVEL_XP[0] + M.LEVEL_XP[1] * level, "id_reward": item,
            "reward_amount": amount, "id_reward_ad": [band * 4 + n for n in range(1, 5)], "energy_refil": 1,
        })
    table("levelupprize", rows, "Player levels: experience, reward, and the four rewards of the second spin")
    table("levelupads", ads, "Rewards of the second spin; the chances of one level make 1")


def make_badge_levels():
    rows, total = [], 0
    for level in range(1, G.BADGE_LEVELS + 1):
        badges = G.BADGE_FIRST + G.BADGE_RISE * (level - 1)
        total += badges
        item, amount, rise = G.BADGE_REWARDS[level % 4]
        row = {"id": level, "badge_requirement": total,
               "reward1_id": G.GOLD, "reward1_amount": nice(G.BADGE_GOLD * badges),
               "reward2_id": item, "reward2_amount": int(amount + rise * (level - 1))}
        if level % 10 == 0:
            row.update({"reward3_id": G.RARE_BOX, "reward3_amount": 1})
        rows.append(row)
    table("exterminationmoderewards", rows, "Badge levels of a week; requirements count from its start")


def make():
    make_levels()
    make_badge_levels()
    rows = []
    for id_, amount, item, reward in G.DAILY_MISSIONS:
        rewards = [nice(reward * M.hunt(tier)) for tier in range(1, 6)] if item == G.GOLD else reward
        rows.append({"ID": id_, "order": id_, "Name_Text_ID": id_, "QUANTITY": amount, "Reward_id": item,
                     "RewardQuantity": rewards})
    table("dailymissions", rows)
    days = [{"id": day, "order": day, "loop": 1, "reward_id1": item, "reward_quantity1": amount}
            for day, (item, amount) in enumerate(G.DAILY_REWARDS, 1)]
    table("dailyrewards", days, "Four weeks of days")
    bounties = [{"id": key, "active": 1, "order": order, "description_no": key, "quantity": quantity,
                 "reward_id": item, "reward_quantity": amounts}
                for order, (key, quantity, item, amounts) in enumerate(G.BOUNTIES, 1)]
    table("bounties", bounties, "Long-running goals")
    table("dailyquestsmodificators", [{"id": 1, "mission_id": 0}], "Not used")
    table("survivalprizes", [{"id": tier, "tier_id": tier, "position_min": 1, "position_max": 1, "item1_id": G.DIAMOND,
                              "item1_amount": 50} for tier in range(1, 6)], "Not used: the server pays")
    table("exterminationrankingrewards", [{"id": 1, "position_min": 1, "position_max": 1, "item1_id": G.DIAMOND,
                                           "item1_amount": 100}], "Not used: the server pays")
    table("bonusgiftad", [{"id": step} for step in range(1, 5)], "Not used")
