"""Writes tab-separated tables in the dialect of the game, and reads them again.

Line 0 says what a table is and sets its width. The header stands on the line that the game expects."""
import os
import sys

OUT = sys.argv[1] if len(sys.argv) > 1 else "build/assets"
HEADER_LINE = {"levelupads": 2, "survivalmissions": 2, "dailymissions": 0, "modificators-and": 0}


def cell(value):
    if value is None:
        return ""
    if isinstance(value, bool):
        return "1" if value else "0"
    if isinstance(value, float):
        return f"{value:.4f}".rstrip("0").rstrip(".")
    if isinstance(value, (list, tuple)):
        return ";".join(cell(v) for v in value)
    return str(value)


def table(name, rows, about=""):
    """`rows` are dictionaries; the columns keep the order in which they first appear."""
    rows, columns = list(rows), []
    for row in rows:
        columns += [column for column in row if column not in columns]
    blank = [""] * len(columns)
    lines = [blank] * HEADER_LINE.get(name, 1) + [columns]
    if len(lines) > 1:
        lines[0] = [about] + blank[1:]
    if name == "modificators-and":
        lines.append(["(not read)"] + blank[1:])
    lines += [[cell(row.get(column)) for column in columns] for row in rows]
    put(f"Raw/{name}", "\n".join("\t".join(line) for line in lines) + "\n")


def put(name, content):
    path = os.path.join(OUT, name + ".txt")
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "w", encoding="utf-8", newline="\n") as file:
        file.write(content)


def read(name, first=1):
    """The rows of a written table: dictionaries from column name to text."""
    with open(os.path.join(OUT, "Raw", name + ".txt"), encoding="utf-8") as file:
        lines = [line.rstrip("\n").split("\t") for line in file]
    header = HEADER_LINE.get(name, 1)
    return [dict(zip(lines[header], line)) for line in lines[header + first :]]


def steps(total, count, rise=1.0, least=0):
    """Cuts a whole number into `count` whole steps that add up to it; later steps are larger when rise > 1."""
    weights = [rise**n for n in range(count)]
    left, result, done = total - least * count, [], 0
    assert left >= 0, f"{total} can't be cut into {count} steps"
    for n in range(count):
        upto = round(left * sum(weights[: n + 1]) / sum(weights))
        result.append(least + upto - done)
        done = upto
    return result


def nice(value):
    """Rounds a price or a reward to a number that is pleasant to read."""
    value, unit = max(1, value), 1
    while value / unit >= 200:
        unit *= 10
    half = unit // 2 if unit >= 10 and value / unit < 60 else unit
    return round(value / half) * half
