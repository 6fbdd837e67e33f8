"""Trains the network that finds damage on old photos, on photos that it damages itself."""

import torch
import torch.nn.functional as F
from torch import nn

from prints import prints_of
from sight import Sight, teach


class Damage(Sight):
    """Tells how surely each dot is damaged: 0 is as likely as not."""

    def __init__(self):
        super().__init__(3, 1, (32, 48, 64, 96), layer)


def layer(given, told, far=1):
    whole = nn.Conv2d(given, told, 3, padding=far, dilation=far, bias=False)
    return whole, nn.BatchNorm2d(told, momentum=0.03), nn.ReLU()


def loss_of(sure, damaged):
    """Most dots are whole, so the few that are not count for more."""
    wrong = F.binary_cross_entropy_with_logits(sure, damaged, reduction="none")
    found = sure.sigmoid()
    shared = (2 * (found * damaged).sum() + 20) / ((found + damaged).sum() + 20)
    return 2 * (wrong * (1 + 2 * damaged)).mean() + 0.5 * (1 - shared)


def examples_of(photos):
    prints = prints_of(photos)
    return lambda: prints()[:2]


if __name__ == "__main__":
    teach(Damage(), "damage", examples_of, loss_of, 2e-3, __doc__)
