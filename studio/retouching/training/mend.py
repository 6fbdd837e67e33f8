"""Trains the network that fills what is damaged on old photos, on photos that it damages itself."""

from random import uniform

import torch
import torch.nn.functional as F
from torch import nn

from prints import clouds, line, prints_of, side, wander
from sight import Sight, teach
from trainer import chance


class Mend(Sight):
    """Gives a photo without its damage, which it is told as a fourth part.

    Holes are filled softly from around them first. What it adds to that are edges, and the light
    beside folds.
    """

    def __init__(self):
        super().__init__(7, 3, (32, 48, 64, 80), layer)
        nn.init.zeros_(self.tell.weight)

    def forward(self, given):
        photo, holes = given[:, :3], given[:, 3:]
        start = filled(photo, holes)
        return start + super().forward(torch.cat([start, photo - start, holes], 1))


def layer(given, told, far=1):
    return nn.Conv2d(given, told, 3, padding=far, dilation=far), nn.LeakyReLU(0.1)


def filled(photo, holes):
    """Holes get the colours around them, the nearest most of all."""
    known = 1 - holes
    copies = [torch.cat([photo * known, known], 1)]
    for _ in range(4):
        copies.append(F.avg_pool2d(copies[-1], 2))
    usual = copies[-1].mean((2, 3), keepdim=True)
    colours = usual[:, :3] / (usual[:, 3:] + 1e-4)
    for copy in reversed(copies):
        if copy is not copies[-1]:
            colours = F.interpolate(colours, scale_factor=2.0, mode="bilinear", align_corners=False)
        colours = copy[:, :3] + (1 - copy[:, 3:]) * colours
    return colours


def loss_of(mended, wanted):
    whole, weight = wanted[:, :3], wanted[:, 3:]
    apart = mended - whole
    # Edges have to go on through a hole, not only its colours.
    across = (apart[..., 1:] - apart[..., :-1]).abs() * weight[..., 1:]
    down = (apart[..., 1:, :] - apart[..., :-1, :]).abs() * weight[..., 1:, :]
    return 10 * (apart.abs() * weight).mean() + 4 * (across.mean() + down.mean())


def examples_of(photos):
    prints = prints_of(photos)

    def examples():
        damaged, damage, whole = prints()
        # Whoever finds damage finds a little more of it than there is, and sometimes what is none.
        holes = (damage > uniform(0.1, 0.6)).float()
        if chance(0.85):
            holes = F.max_pool2d(holes, 3, 1, 1)
        if chance(0.3):
            holes = F.max_pool2d(holes, 3, 1, 1)
        if chance(0.12):
            holes = torch.maximum(holes, more_holes())
        # The light beside folds counts as much as holes do.
        light = F.avg_pool2d(damaged - whole, 9, 1, 4).abs().amax(1, keepdim=True) > 0.02
        weight = 0.15 + torch.maximum(holes, 1.5 * light)
        return torch.cat([damaged, holes], 1), torch.cat([whole, weight], 1)

    return examples


def more_holes():
    way = wander((uniform(0, side), uniform(0, side)), uniform(0, 6.3), uniform(40, 300), 0.04)
    cover = line(way, uniform(2, 7)) * (clouds(uniform(8, 60)) > uniform(0, 0.6))
    return torch.from_numpy(cover > 0.5).float()[None, None]


if __name__ == "__main__":
    teach(Mend(), "mend", examples_of, loss_of, 1e-3, __doc__)
