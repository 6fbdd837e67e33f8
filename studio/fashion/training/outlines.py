"""Draws the outlines of clothes as they lie and hang, with their places, and of other things."""

import math
import random
from random import choice, gauss, uniform

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

# An outline is seen on a square of so many dots.
side = 96
kinds = ("top", "dress", "trousers", "skirt", "other")
# Of each pair the left one comes first.
places = (
    *("neckL", "neckR", "shoulderL", "shoulderR", "armpitL", "armpitR", "sleeveL", "sleeveR"),
    *("hemL", "hemR", "waistL", "waistR", "crotch", "insideL", "insideR"),
)
mirrored = (1, 0, 3, 2, 5, 4, 7, 6, 9, 8, 11, 10, 12, 14, 13)


def chance(share):
    return random.random() < share


def near(mean, by, least=-math.inf, most=math.inf):
    return min(most, max(least, gauss(mean, by)))


def bow(dots, parts=6):
    """A soft line through some places."""
    line = np.asarray(dots, float)
    line = np.vstack([line[0], line, line[-1]])
    at = np.linspace(0, 1, parts, endpoint=False)[:, None]
    pieces = [
        0.5
        * (
            2 * b
            + (c - a) * at
            + (2 * a - 5 * b + 4 * c - d) * at**2
            + (3 * b - a - 3 * c + d) * at**3
        )
        for a, b, c, d in zip(line, line[1:], line[2:], line[3:])
    ]
    return np.vstack([*pieces, line[-1:]])


def straight(dots):
    """The same with corners; it has many dots too, so that it can be bent later."""
    line = np.asarray(dots, float)
    at = np.linspace(0, 1, 6, endpoint=False)[:, None]
    return np.vstack([*(a + (b - a) * at for a, b in zip(line, line[1:])), line[-1:]])


def upper(is_dress):
    """A top or a dress in centimetres; its chest is 45 wide."""
    long = uniform(72, 135) if is_dress else near(66, 11, 40, 100)
    has_sleeves = chance(0.55 if is_dress else 0.9)
    pit, chest = near(23, 3, 15, 32), 22.5
    if has_sleeves:
        neck, shoulder, slope = near(8, 1.6, 5, 12), near(20, 1.6, 15, 24), near(5.5, 2, 0.5, 11)
    else:
        neck, slope = near(9, 2, 5, 14), near(3.5, 1.5, 0, 8)
        # Some are wide enough to fall over the shoulders.
        shoulder = uniform(20, 25) if chance(0.2) else max(near(16.5, 2, 12, 21), neck + 2)
    waist = near(20 if is_dress else 22, 2, 15, 26)
    hem = near(32, 9, 17, 60) if is_dress else near(23.5, 2.5, 18, 36)
    narrowest = uniform(0.3, 0.5) if is_dress else uniform(0.5, 0.75)
    tilt = gauss(0, 1.5)
    found, sides = {}, {}
    for sign, name in ((1, "R"), (-1, "L")):
        top = np.array([sign * neck, 0])
        tip = np.array([sign * (shoulder + gauss(0, 0.8)), slope + gauss(0, 0.8)])
        under = np.array([sign * (chest + gauss(0, 0.5)), pit + gauss(0, 1.2)])
        hole = sign * (min(shoulder, chest) - uniform(0, 3.5))
        middle = [sign * (waist + gauss(0, 0.8)), pit + (long - pit) * narrowest]
        end = np.array([sign * (hem + gauss(0, 1.2)), long + tilt * sign + gauss(0, 1)])
        armhole = bow([tip, [hole, (tip[1] + under[1]) / 2 + 1], under])
        sides[name] = np.vstack([straight([top, tip]), armhole, bow([under, middle, end])])
        parts = {"neck": top, "shoulder": tip, "armpit": under, "hem": end}
        found.update({part + name: place for part, place in parts.items()})
    dip = abs(gauss(0, 3)) if has_sleeves or chance(0.4) else uniform(3, 16)
    neckline = bow([[part * neck, (1 - part**4) * dip] for part in (-1, -0.6, 0, 0.6, 1)])
    polygons = [np.vstack([neckline, sides["R"], sagging(found, 1.5), sides["L"][::-1]])]
    if has_sleeves:
        polygons += sleeves(found)
    if has_sleeves and chance(0.12):
        wide, tall = uniform(8, 14), uniform(10, 28)
        half = [[neck + 1, 3], [wide, -tall * 0.5], [wide * 0.5, -tall]]
        polygons.append(bow([*([-x, y] for x, y in half), *half[::-1]]))
    elif chance(0.45):
        tall, wide = uniform(1, 6), neck * uniform(0.6, 1)
        polygons.append(straight([[-neck, 1], [-wide, -tall], [wide, -tall], [neck, 1], [0, 6]]))
    for _ in range(choice([0, 0, 1, 1, 2] if is_dress else [0, 0, 0, 1, 1])):
        polygons += hanger(neck, slope, None if has_sleeves else shoulder)
    return polygons, found


def sagging(found, by):
    """The hem, from the right to the left."""
    right, left = found["hemR"], found["hemL"]
    low = near(by, 2.2)
    ends = (0.55, low), (0.45, low + gauss(0, 1))
    return bow(
        [right, *(right * part + left * (1 - part) + [0, down] for part, down in ends), left]
    )


def sleeves(found):
    """They are spread, or hang at the sides; long ones bend."""
    long = choice([uniform(3, 14), *[uniform(12, 27)] * 3, uniform(27, 42), *[uniform(44, 64)] * 4])
    turn, inward = near(0.9 if long < 30 else 1.15, 0.25, 0.1, 1.6), 0
    if chance(0.35):
        turn, inward = uniform(1.3, 1.68), uniform(0, 5)
    loose = near(1, 0.2, 0.6, 1.7)
    wide = (10.2 - 4.4 * min(1, long / 57)) * loose * (1.15 if long < 30 else 1)
    polygons = []
    for sign, name in ((1, "R"), (-1, "L")):
        tip, under = found["shoulder" + name], found["armpit" + name]
        upper_turn = turn + gauss(0, 0.12)
        bend = 0 if long < 25 else near(0.1, 0.2) if chance(0.75) else uniform(-0.7, 1.2)
        lower_turn = upper_turn + bend
        half = long * near(1, 0.04) / 2

        def along(angle, far):
            return far * np.array([sign * math.cos(angle), math.sin(angle)])

        def across(angle, far):
            return far * np.array([sign * math.sin(angle), -math.cos(angle)])

        root = (tip + under) / 2 - [sign * inward * uniform(0.5, 1), 0]
        elbow = root + along(upper_turn, half)
        end = elbow + along(lower_turn, half)
        aside = across(upper_turn + bend / 2, (wide + 9.2 * loose) / 2)
        cuff = across(lower_turn, wide)
        outer, inner = (
            bow([tip, elbow + aside, end + cuff]),
            bow([end - cuff, elbow - aside, under]),
        )
        # It goes on below the trunk, so that no gap shows at the seam.
        polygons.append(
            np.vstack([outer, inner, [[sign * 12, under[1] - 2], [sign * 12, tip[1] + 2]]])
        )
        found["sleeve" + name] = end
    return polygons


def hook(y):
    tall, thick, x = uniform(4, 16), uniform(0.25, 0.9), gauss(0, 1)
    bend = choice([-1, 1]) * uniform(1, 4)
    top = y - tall
    line = bow([[x, y], [x, top], [x + bend, top - abs(bend)], [x + 2 * bend, top + 1]])
    return np.vstack([line + [thick, 0], line[::-1] - [thick, 0]])


def hanger(neck, slope, shoulder):
    """It is seen in the neckline and above; beside narrow straps its ends look out."""
    high, thick = uniform(0, 7), uniform(0.5, 4.5)
    wide, low = neck + 2, 2 + slope * 0.2
    if shoulder and chance(0.5):
        wide, low = shoulder + uniform(0, 6), slope + uniform(0, 3)
    line = [[-wide, low], [0, -high], [wide, low]]
    return [straight([*line, *([x, y + thick] for x, y in line[::-1])]), hook(1 - high)]


def clips(waist):
    wide, high = waist * uniform(0.5, 1.15), uniform(1.5, 5)
    at, thick = wide * uniform(0.6, 0.95), uniform(0.8, 2)
    bar = straight([[-wide, -high], [wide, -high], [wide, thick - high], [-wide, thick - high]])
    ends = [[x - 1.2, x + 1.2] for x in (at, -at)]
    pegs = [straight([[a, -high], [b, -high], [b, 3], [a, 3]]) for a, b in ends]
    return [bar, *pegs, hook(1 - high)]


def trousers():
    waist, hip = 18 * near(1, 0.08, 0.8, 1.3), near(24.5, 2.5, 19, 32)
    rise, is_short = near(27, 4, 17, 38), chance(0.45)
    leg = uniform(3, 32) if is_short else uniform(40, 88)
    hem = near(14, 2.5, 9, 21) * 0.95 if is_short else near(9.5, 2.2, 5.5, 17)
    spread = near(0.12, 0.1, -0.03, 0.45) if is_short else near(0.06, 0.06, -0.03, 0.3)
    crotch, knee = np.array([gauss(0, 0.7), rise]), rise + leg / 2
    found, polygons = {"crotch": crotch}, []
    for sign, name in ((1, "R"), (-1, "L")):
        top = np.array([sign * waist, gauss(0, 0.5)])
        inside = crotch + [sign * (0.3 + leg * max(0, near(spread, 0.03))), leg + gauss(0, 1)]
        tilt = near(0.15, 0.14) if is_short else near(0.05, 0.1)
        end = inside + np.array([sign, -tilt]) * 2 * hem
        wide = (sign * hip + end[0]) / 2 + sign * near(0.3, 1)
        outer = bow([top, [sign * hip, rise * near(0.75, 0.1)], [wide, knee], end])
        inner = bow([inside, [(inside[0] + crotch[0]) / 2 + gauss(0, 0.4), knee], crotch])
        polygons.append(np.vstack([[[0, near(0.5, 1)]], outer, inner]))
        found.update({"waist" + name: top, "hem" + name: end, "inside" + name: inside})
    if chance(0.12):
        # A shadow fills what lies between the legs, or one leg covers it.
        part = uniform(0.3, 0.9)
        legs = [found["insideL"] - crotch, found["insideR"] - crotch]
        polygons.append(
            np.array([crotch + leg * at for leg in legs for at in (part, 0.97)])[[0, 1, 3, 2]]
        )
    return polygons + (clips(waist) if chance(0.15) else []), found


def skirt():
    waist, long = 18 * near(1, 0.08, 0.8, 1.3), uniform(22, 95)
    hem = near(29, 8, max(17, waist * 0.95), 62)
    hip, slant = near(waist + (hem - waist) * 0.45 + 2.5, 2), gauss(0, 1.2)
    found, sides = {}, {}
    for sign, name in ((1, "R"), (-1, "L")):
        top = np.array([sign * waist, gauss(0, 0.7)])
        end = np.array([sign * hem, long - abs(gauss(0, 3)) + sign * slant])
        sides[name] = bow([top, [sign * hip, min(20, long * 0.45)], end])
        found.update({"waist" + name: top, "hem" + name: end})
    band = bow([found["waistL"], [0, near(0.8, 1.2)], found["waistR"]])
    polygons = [np.vstack([band, sides["R"], sagging(found, 2), sides["L"][::-1]])]
    return polygons + (clips(waist) if chance(0.3) else []), found


def ball():
    wide, tall = uniform(40, 90), uniform(40, 90)
    turns = np.linspace(0, 2 * math.pi, 40)
    return [np.stack([wide * np.cos(turns), tall * np.sin(turns)], 1)]


def lump():
    many, turn = random.randint(3, 9), uniform(0, 6)
    turns = [turn + 2 * math.pi * at / many for at in range(many)]
    dots = [[far * math.cos(at), far * math.sin(at)] for at in turns for far in [uniform(25, 90)]]
    return [(bow if chance(0.5) else straight)([*dots, dots[0]])]


def bottle():
    wide, neck, shoulder = uniform(20, 45), uniform(7, 16), uniform(30, 80)
    half = [[neck, 0], [neck, shoulder], [wide, shoulder + uniform(5, 25)], [wide, 190]]
    return [straight([*half, *([-x, y] for x, y in half[::-1])])]


def box():
    """A carton, seen from a corner or from the front, perhaps with its gable."""
    wide, tall, deep = uniform(30, 75), uniform(50, 170), uniform(0, 30)
    edge, lean = uniform(-wide, wide), uniform(-4, 4)
    gable = uniform(0, 40) if chance(0.4) else 0
    top = [[-wide, gable], [edge, gable - deep], [wide, gable]]
    if gable:
        top = [[-wide, gable], [-wide * 0.9, 0], [wide * uniform(0.6, 0.95), 0], [wide, gable]]
    return [straight([*top, [wide + lean, tall], [edge, tall + deep], [lean - wide, tall]])]


def hat():
    """A cap of wool, one with a peak, or one with a brim."""
    wide, tall, form = uniform(45, 70), uniform(50, 95), random.randrange(3)
    dome = bow(
        [[-wide, 0], [-wide * 0.85, -tall * 0.7], [0, -tall], [wide * 0.85, -tall * 0.7], [wide, 0]]
    )
    band = straight(
        [[wide * uniform(0.95, 1.08), 0], [wide, uniform(5, 40)], [-wide, uniform(5, 40)]]
    )
    if form == 0:
        bobble = ball()[0] * uniform(0.15, 0.3) - [0, tall] if chance(0.4) else dome
        return [np.vstack([dome, band]), bobble]
    if form == 1:
        out = wide * uniform(1.3, 2)
        return [
            np.vstack([dome, bow([[wide, 0], [out, 12], [wide * 0.3, uniform(8, 30)], [-wide, 4]])])
        ]
    brim = ball()[0] * [0.02 * wide * uniform(0.9, 1.4), uniform(0.08, 0.4)]
    return [dome, brim]


def other():
    """Things that nobody wears, or not so."""
    turn = gauss(0, 0.25) if chance(0.8) else uniform(-1.5, 1.5)
    cos, sin = math.cos(turn), math.sin(turn)
    form = choice([ball, lump, lump, bottle, box, box, hat, hat, hat])
    return [polygon @ np.array([[cos, sin], [-sin, cos]]) * 0.6 for polygon in form()], {}


def twist():
    """Cloth is soft, and nobody lays or photographs it quite straight."""
    turn, lean, far = gauss(0, 0.13), gauss(0, 0.05), gauss(0, 0.0012)
    size = np.array([near(1, 0.07), near(1, 0.07)])
    waves = [
        (
            uniform(0.02, 0.12),
            uniform(0.02, 0.12),
            uniform(0, 6.3),
            uniform(0, 6.3),
            gauss(0, 0.7),
            gauss(0, 0.7),
        )
        for _ in range(3)
    ]
    cos, sin = math.cos(turn), math.sin(turn)

    def place(dots):
        x, y = (np.asarray(dots, float).reshape(-1, 2) * size).T
        for along, across, start, begin, wide, tall in waves:
            x = x + wide * np.sin(along * y * 3 + across * x + start)
            y = y + tall * np.sin(across * x * 3 + along * y + begin)
        grown = 1 + far * (y - 40)
        x, y = (x + lean * y) * grown, y * grown
        return np.stack([x * cos - y * sin, x * sin + y * cos], 1)

    return place


def draw():
    """An outline, its kind, and its places from 0 to 1; those that it lacks are no numbers."""
    kind = random.choices(range(5), [4, 3, 3, 1.5, 1.5])[0]
    forms = (lambda: upper(False)), (lambda: upper(True)), trousers, skirt, other
    polygons, found = forms[kind]()
    place = twist()
    polygons = [place(polygon) for polygon in polygons]
    dots = np.vstack(polygons)
    low, high = dots.min(0), dots.max(0)
    size = (high - low).max() * 1.08
    start = (low + high) / 2 - size / 2
    image = Image.new("L", (2 * side, 2 * side))
    pen = ImageDraw.Draw(image)
    for polygon in polygons:
        pen.polygon([tuple(dot) for dot in (polygon - start) / size * 2 * side], fill=255)
    worn(image, (dots - start) / size * 2 * side)
    known = np.full((len(places), 2), np.nan, np.float32)
    for name, dot in found.items():
        known[places.index(name)] = (place(dot)[0] - start) / size
    return np.asarray(image.resize((side, side), Image.BOX)), kind, known


def worn(image, dots):
    """As it is cut out of a photo: corners are missing, ground sticks to it, gaps are filled."""
    pen = ImageDraw.Draw(image)
    for _ in range(choice([0, 0, 0, 1, 2, 4])):
        x, y = dots[random.randrange(len(dots))]
        wide, tall = uniform(1, 7), uniform(1, 7)
        pen.ellipse([x - wide, y - tall, x + wide, y + tall], fill=choice([0, 255]))
    grow, shrink = ImageFilter.MaxFilter, ImageFilter.MinFilter
    if chance(0.3):
        size = choice([3, 5, 7, 9])
        image.paste(image.filter(grow(size)).filter(shrink(size)))
    if chance(0.1):
        image.paste(image.filter(shrink(5)).filter(grow(5)))
