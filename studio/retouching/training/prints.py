"""Makes old prints out of whole photos, and tells where they are damaged."""

import math
import random
from collections import deque
from random import choice, gauss, randint, uniform

import numpy as np
import torch
from PIL import Image, ImageDraw, ImageFilter, ImageFont

from trainer import chance, grain, pressed

# The side of the squares that the networks learn from.
side = 256


def prints_of(photos, many=4, new=2):
    """Gives damaged squares, where they are damaged, and how they were.

    To damage one takes longer than to learn from it, so each is seen more than once.
    """
    kept = deque(maxlen=700)

    def pick():
        one = kept[-randint(1, min(40, len(kept)))] if chance(0.6) else choice(kept)
        one = one.flip([across for across in (1, 2) if chance(0.5)])
        return one.transpose(1, 2) if chance(0.2) else one

    def prints():
        for _ in range(new if kept else 24):
            kept.append(worn_print(choice(photos)))
        picked = torch.stack([pick() for _ in range(many)]).float() / 255
        return picked[:, :3], picked[:, 3:4], picked[:, 4:]

    return prints


def worn_print(photo):
    """A damaged square, its damage, and how it was. Some stay whole: that is learned too."""
    whole = square(photo)
    own = (stripes, 0.14), (strands, 0.1), (bars, 0.2), (rims, 0.12), (letters, 0.1)
    for belongs, share in own:
        if chance(share):
            whole = belongs(whole)
    whole = aged(soft(whole, uniform(0.3, 1.2)) if chance(0.25) else whole)
    if chance(0.07):
        whole = framed(whole)
    lit, covered = whole, None
    if chance(0.8):
        crease = fold() if chance(0.4) else None
        if crease:
            lit = shaded(whole, crease[0])
        covered = lit if not crease else lay(lit, crease[1], bare())
        for harm, share in ((hairlines, 0.65), (scratches, 0.5), (dust, 0.5), (flakes, 0.15)):
            if chance(share):
                covered = harm(covered)
        if chance(0.4):
            # A print is scanned with its damage, and scanners are a little soft.
            size = uniform(0.3, 0.7)
            whole, lit, covered = soft(whole, size), soft(lit, size), soft(covered, size)
    damaged = lit if covered is None else covered
    # What nobody sees is no damage.
    apart = np.abs(damaged - lit).max(2, keepdims=True)
    damage = np.clip((apart - 0.025) / 0.035, 0, 1)
    noise = grain(whole.shape) * uniform(0.004, choice([0.05, 0.08])) if chance(0.75) else 0
    both = np.concatenate([pressed(damaged + noise), damage, np.clip(whole + noise, 0, 1)], 2)
    return torch.from_numpy((both * 255).astype(np.uint8)).permute(2, 0, 1)


def square(photo):
    """A part of the photo, at one of the sizes at which the studio looks at photos."""
    longest, shortest = max(photo.size), min(photo.size)
    size = uniform(600, 1150) if longest > 500 else longest * uniform(1.2, 1.9)
    scale = max(size / longest, (side + 4) / shortest)
    part = side / scale
    way = Image.BICUBIC if scale > 1 else Image.LANCZOS
    for _ in range(3):
        left, top = uniform(0, photo.width - part), uniform(0, photo.height - part)
        box = (left, top, left + part, top + part)
        cut = photo.resize((side, side), way, box, reducing_gap=2.0)
        # Mere sky teaches little.
        if np.std(cut) > 22:
            break
    return np.asarray(cut, np.float32) / 255


def aged(picture):
    """Most old photos are grey, many are pale or yellow."""
    grey = (picture @ np.float32([0.3, 0.59, 0.11]))[..., None]
    colour = random.choices([0, 0.4, 1], [6, 1, 3])[0]
    picture = np.clip(grey + (picture - grey) * colour, 0, 1) ** uniform(0.75, 1.35)
    if chance(0.6):
        darkest, lightest = uniform(0, 0.3), uniform(0.65, 1)
        picture = darkest + picture * (lightest - darkest)
    if chance(0.35):
        picture = picture * np.float32([1, uniform(0.85, 0.97), uniform(0.62, 0.88)])
    return picture


# What belongs to a photo, however much it looks like damage.


def stripes(picture):
    """Cloth, blinds and tiles: many lines side by side."""
    along, apart = turned(uniform(0, math.pi))
    bend = uniform(0, 14) * clouds(uniform(60, 200)) + uniform(0, 3) * clouds(25)
    every, wide = uniform(4, 40), uniform(0.6, 3.5)
    cover = lines_at(apart + bend, every, wide)
    if chance(0.3):
        cover = np.maximum(cover, lines_at(along + bend, every, wide))
    place = np.clip((clouds(uniform(60, 160)) - uniform(0.3, 0.55)) * uniform(8, 40), 0, 1)
    return lay(picture, cover * place * uniform(0.2, 1), tone())


def lines_at(place, every, wide):
    return np.clip((wide - np.abs((place % every) - every / 2) * 2) / 2 + 0.5, 0, 1)


def strands(picture):
    """Hair and grass: thin lines that run the same way."""
    start, angle = (uniform(0, side), uniform(0, side)), uniform(0, math.tau)
    colour, spread = tone(), uniform(4, 30)

    def paint(pen):
        for _ in range(randint(8, 40)):
            root = start[0] + gauss(0, spread), start[1] + gauss(0, spread)
            way = wander(root, angle + gauss(0, 0.15), uniform(40, 160), 0.06, steps=12)
            stroke(pen, way, uniform(0.4, 1.2), randint(90, 255))

    return lay(picture, drawn(paint), colour)


def bars(picture):
    """Walls, rails, posts, wires and frames: straight edges and even lines, a few side by side."""
    along, apart = turned(choice([0, math.pi / 2, uniform(0, math.pi)]) + gauss(0, 0.03))
    kind = random.random()
    if kind < 0.3:
        beyond = np.clip(apart * uniform(0.4, 1) + 0.5, 0, 1)
        return lay(picture, beyond * uniform(0.2, 0.9), tone())
    # One thin line alone would look like a scratch.
    many = 1 if kind < 0.65 else randint(2, 7)
    wide, gap = uniform(9 if many == 1 else 2, 15), uniform(1.5, 5)
    long = choice([uniform(10, 120), 400])
    ends = np.clip(long - np.abs(along), 0, 1)
    for one in range(many):
        from_middle = apart - one * wide * gap
        cover = np.clip(wide / 2 - np.abs(from_middle) + 0.5, 0, 1) * ends
        # Most are round: light falls on one side more than on the other.
        place = from_middle / wide
        light = 1 + uniform(-1, 1) * place - uniform(0, 0.6) * np.abs(place)
        picture = lay(picture, cover, tone() * light[..., None])
    return picture


def rims(picture):
    """Glasses, rings and buttons."""
    x, y, size = uniform(20, 236), uniform(20, 236), uniform(3, 26)
    colour, wide, flat = tone(), uniform(0.8, 3), uniform(0.5, 1)
    step = size * uniform(2.2, 5)

    def paint(pen):
        for place in range(choice([1, 2, 2, 5])):
            left = x + place * step
            box = enlarged([(left - size, y - size * flat), (left + size, y + size * flat)])
            pen.ellipse(box, outline=255, width=round(4 * wide), fill=choice([0, 0, 90, 255]))
        if chance(0.5):
            stroke(pen, [(x + size, y), (x + step - size, y)], wide)

    return lay(picture, soft(drawn(paint), uniform(0.3, 2)), colour)


def letters(picture):
    """Signs, dates and prints on clothes."""

    def paint(pen):
        for _ in range(randint(1, 4)):
            signs = "abcdefghiklmnorstuvwxyzABEGHKMNRSTW0123456789 './-"
            words = "".join(random.choices(signs, k=12))
            font = ImageFont.truetype("DejaVuSans.ttf", 4 * randint(9, 44))
            pen.text(enlarged([(uniform(-40, 180), uniform(-10, 240))])[0], words, 255, font)

    return lay(picture, drawn(paint) * uniform(0.4, 1), tone())


def framed(picture):
    """The white rim of a print."""
    _, apart = turned(choice([0, 1, 2, 3]) * math.pi / 2 + gauss(0, 0.01))
    return lay(picture, np.clip(apart - uniform(60, 110), 0, 1), uniform(0.75, 1))


def tone():
    """Any colour, most of them dull."""
    return uniform(0, 1) + np.float32([gauss(0, 0.06) for _ in range(3)])


# What doesn't belong to it.


def hairlines(picture):
    """Long and hardly a dot wide, now clear, now almost gone. Films have them along their way."""
    for _ in range(choice([1, 2, 4, 7])):
        angle = uniform(0, math.tau) if chance(0.65) else math.pi / 2 + gauss(0, 0.05)
        start = uniform(0, side) - 220 * math.cos(angle), uniform(0, side) - 220 * math.sin(angle)
        way = wander(start, angle, uniform(180, 520), choice([0, 0.006, 0.02, 0.05, 0.1]))
        cover = line(way, uniform(0.5, 1.6)) * uniform(0.2, 1.1)
        cover = cover * np.clip(uniform(0.2, 1.2) + clouds(uniform(4, 50)) - 0.5, 0, 1)
        picture = lay(picture, cover, bare())
    return picture


def scratches(picture):
    for _ in range(choice([1, 1, 2, 4])):
        width = choice([uniform(0.8, 2.4), uniform(2, 6)])
        start = uniform(-10, side + 10), uniform(-10, side + 10)
        way = wander(start, uniform(0, math.tau), uniform(30, 420), choice([0, 0.02, 0.06, 0.25]))
        # It begins and ends thin, and is torn at its sides.
        cover = drawn(lambda pen: taper(pen, way, width))
        if chance(0.5):
            cover = cover * np.clip((clouds(uniform(3, 40)) - uniform(0, 0.45)) * 6, 0, 1)
        cover = cover * (uniform(0.35, 0.9) if chance(0.4) else 1)
        picture = lay(picture, cover, bare())
        if width > 2 and chance(0.35):
            # Paper that stands up throws a shadow.
            aside = uniform(0.3, 0.7) * width
            shadow = line([(x + aside, y + width / 2) for x, y in way], 0.4 * width)
            picture = lay(picture, shadow * uniform(0.2, 0.6), 0)
    return picture


def dust(picture):
    """Grains, light and dark, and a few hairs."""
    largest = choice([1, 2, 4])

    def paint(pen):
        for _ in range(choice([4, 12, 35, 80])):
            x, y = uniform(0, side), uniform(0, side)
            if chance(0.12):
                hair = wander((x, y), uniform(0, math.tau), uniform(8, 40), 0.25, steps=10)
                stroke(pen, hair, uniform(0.5, 1.4))
            else:
                pen.polygon(enlarged(blot(x, y, largest)), fill=randint(140, 255))

    picture = lay(picture, drawn(paint), bare())
    return lay(picture, drawn(paint), bare()) if chance(0.4) else picture


def flakes(picture):
    """Where the picture came off its paper."""
    ragged = 0.65 * clouds(uniform(5, 12)) + 0.35 * clouds(3)
    down, right = np.mgrid[:side, :side]
    cover = np.zeros((side, side), np.float32)
    for _ in range(choice([1, 2, 4])):
        across = (right - uniform(0, side)) * uniform(0.6, 1.3)
        far = np.hypot(across, down - uniform(0, side)) / uniform(4, choice([18, 18, 50]))
        cover = np.maximum(cover, np.clip((1.25 - far - 0.9 * ragged) * 5, 0, 1))
    return lay(picture, cover, bare())


def fold():
    """The light on both sides of a crease, and where the picture crumbled along it."""
    along, apart = turned(choice([0, math.pi / 2, uniform(0, math.pi)]) + gauss(0, 0.04))
    apart = apart + uniform(0, 4) * np.sin(along / uniform(15, 90) + uniform(0, 6))
    apart = apart + (clouds(7) - 0.5) * uniform(0, 3)
    light = np.where(apart < 0, beside(apart), beside(apart)) * (0.7 + 0.6 * clouds(60))
    width = uniform(0.4, 4.5) * (0.3 + 1.4 * clouds(uniform(2.5, 9)))
    crumbs = np.clip((width - np.abs(apart)) * 1.3, 0, 1)
    crumbs = crumbs * np.clip((clouds(uniform(5, 30)) + uniform(-0.4, 0.6)) * 4, 0, 1)
    return light, crumbs * uniform(0.5, 1)


def beside(apart):
    """Light falls off from a crease in a curve, or evenly until it ends."""
    reach, much = uniform(4, 26), uniform(-0.35, 0.3) * choice([0.4, 1])
    far = np.abs(apart) / reach
    return much * (np.exp(-1.5 * far) if chance(0.4) else np.clip(1 - far, 0, 1))


def shaded(picture, light):
    picture = lay(picture, np.maximum(-light, 0), 0)
    return lay(picture, 0.8 * np.maximum(light, 0), 1)


def bare():
    """What shows under a picture: mostly white paper, seldom something dark."""
    light = random.choices([uniform(0.82, 1), uniform(0, 0.2), uniform(0.3, 0.8)], [60, 32, 8])[0]
    return light * np.float32([1, uniform(0.94, 1), uniform(0.82, 1)])


def lay(picture, cover, colour):
    cover = cover[..., None]
    return picture * (1 - cover) + colour * cover


def turned(angle):
    """How far each dot is along a line through the square, and beside it."""
    down, right = np.mgrid[:side, :side].astype(np.float32)
    right, down = right - uniform(20, side - 20), down - uniform(20, side - 20)
    along = right * math.cos(angle) + down * math.sin(angle)
    return along, down * math.cos(angle) - right * math.sin(angle)


def clouds(size):
    """Light and dark patches of about this size, from 0 to 1."""
    count = max(2, int(side / size) + 2)
    dots = Image.fromarray((np.random.rand(count, count) * 255).astype(np.uint8))
    return np.asarray(dots.resize((side, side), Image.BICUBIC), np.float32) / 255


def blot(x, y, largest):
    size, corners = uniform(0.4, 1) * largest, randint(5, 9)
    turns = [math.tau * corner / corners for corner in range(corners)]
    edge = [(size * uniform(0.4, 1), turn) for turn in turns]
    return [(x + far * math.cos(turn), y + far * math.sin(turn)) for far, turn in edge]


def wander(start, angle, length, bend, steps=24):
    (x, y), turn = start, 0
    way = [start]
    for _ in range(steps):
        turn = turn * 0.8 + gauss(0, bend)
        angle += turn
        x, y = x + math.cos(angle) * length / steps, y + math.sin(angle) * length / steps
        way.append((x, y))
    return way


def drawn(paint):
    """Covers what is painted. It is painted four times as large, for soft edges."""
    sheet = Image.new("L", (4 * side, 4 * side))
    paint(ImageDraw.Draw(sheet))
    return np.asarray(sheet.reduce(4), np.float32) / 255


def line(way, width):
    return drawn(lambda pen: stroke(pen, way, width))


def stroke(pen, way, width, cover=255):
    pen.line(enlarged(way), fill=cover, width=max(1, round(4 * width)), joint="curve")


def taper(pen, way, width):
    for place, part in enumerate(zip(way, way[1:])):
        thin = min(1, (place + 1) / 5, (len(way) - place) / 5) * uniform(0.7, 1.1)
        stroke(pen, part, width * thin)


def enlarged(places):
    return [(4 * x, 4 * y) for x, y in places]


def soft(picture, size):
    dots = Image.fromarray((np.clip(picture, 0, 1) * 255).astype(np.uint8))
    return np.asarray(dots.filter(ImageFilter.GaussianBlur(size)), np.float32) / 255
