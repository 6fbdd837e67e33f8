"""The form of the networks that look at old photos."""

import torch
import torch.nn.functional as F
from torch import nn

from trainer import photos_in, train, wishes


class Sight(nn.Module):
    """Tells something of each dot.

    It looks at half the size, then at ever smaller copies, in the smallest of them far around each
    dot, and brings what it saw there back up.
    """

    def __init__(self, given, told, widths, layer):
        super().__init__()

        def look(given, told):
            return nn.Sequential(*layer(given, told), *layer(told, told))

        last, back = widths[-1], widths[::-1]
        self.down = nn.ModuleList(map(look, (4 * given, *widths), widths))
        self.around = nn.Sequential(*layer(last, last, 2), *layer(last, last, 4))
        self.up = nn.ModuleList(look(far + near, near) for far, near in zip(back, back[1:]))
        self.tell = nn.Conv2d(widths[0], 4 * told, 3, padding=1)

    def forward(self, photo):
        sights = [self.down[0](F.pixel_unshuffle(photo, 2))]
        for step in self.down[1:]:
            sights.append(step(F.max_pool2d(sights[-1], 2)))
        seen = sights.pop()
        seen = seen + self.around(seen)
        for step in self.up:
            seen = step(torch.cat([F.interpolate(seen, scale_factor=2.0), sights.pop()], 1))
        return F.pixel_shuffle(self.tell(seen), 2)


def teach(net, name, examples_of, loss_of, rate, about):
    """Trains one of these networks as the command line asks for it."""
    asked = wishes(about, minutes=60)
    if asked.start:
        net.load_state_dict(torch.load(asked.start, weights_only=True))
        # What it knows already is soon forgotten in bold steps.
        rate = 5e-4
    train(net, name, examples_of(photos_in(asked.photos)), loss_of, rate, asked)
