"""What comes out of people, animals and whoever loses a limb: paper and cotton wool."""

import fx

PAPER = (('coral', 'amber'), ('sky', 'blue'), ('heal', 'white'))


def scraps(name, colors, count=12, speed=3, size=0.05, seconds=1.1, **more):
    """Scraps of paper in two colours that burst out, slow down and flutter to the ground."""
    color, other = colors
    fields = dict(
        count=count,
        color=color,
        other=other,
        Source='Sphere',
        Radius=size,
        Speed=[speed * 0.3, speed * 1.5],
        Drag=2.2,
        Gravity=0.35,
        Turbulence=0.6,
        Size=fx.span(size),
        Lifetime=fx.span(seconds),
        Spin=[-540, 540],
        SizeOverLife=[[0, 1], [0.85, 1], [1, 0]],
        Look=fx.look('Full', lit=0.5),
    )
    return fx.particles(name, **{**fields, **more})


def confetti(count=30, speed=3, size=0.05, seconds=1.1, name='paper', **more):
    """`rate=n` in place of the count lets it run."""
    if 'rate' in more:
        more['rate'] = more['rate'] / len(PAPER)
    return [
        scraps(f'{name}{number}', colors, count // len(PAPER), speed, size, seconds, **more)
        for number, colors in enumerate(PAPER, 1)
    ]


def wool(count=6, speed=2, size=0.12, **more):
    return fx.smoke(size, 'white', count, 0.8, 0.95, **{'name': 'wool', 'Wind': None, 'Speed': [0, speed], **more})
