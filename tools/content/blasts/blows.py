"""What shows the weight of bodies: blows that land or bounce off, and feet that come down from high up."""

import fx

OUTPUT = "templates/effects"

SECONDS = 0.8


def alarm(side):
    """Beside his head, where either the one or the other is clear of the hero's back and of the texts above him."""
    return fx.particles(
        "alarm",
        1,
        "laser",
        Source="Point",
        Speed=0,
        Size=0.62,
        Lifetime=0.95,
        IsLocal=True,
        Rotation=0,
        SizeOverLife=[[0, 0.4], [0.08, 1.25], [0.2, 1], [0.5, 1.12], [0.8, 1], [1, 1.2]],
        ColorOverLife=[[0, 1], [0.9, 1], [1, 0]],
        Look={"picture": "Assets/effects/alarm.png", "brightness": 1.6},
        at=(0.58 * side, 0.3, -0.45),
    )


def main():
    fx.save(
        f"{OUTPUT}/blow",
        "A blow that lands; twice as large for the last one of a combo.",
        fx.effect(
            fx.flash(0.9, "flash", 0.1),
            fx.shock_ring(0.3, "white", 0.14, Facing="Camera", at=(0, 0, 0.05)),
            fx.sparks(16, 7, "flash", 0.04, 0.22, Gravity=0.4, Source="Sphere"),
            fx.smoke(0.2, "dust", 4, 0.45, 0.7, Wind=None, Speed=[0.8, 2.4]),
            components=fx.pooled(SECONDS),
        ),
    )
    fx.save(
        f"{OUTPUT}/guard",
        "Around the fists of somebody who covers up, until he strikes back.",
        fx.effect(
            fx.flash(1.2, "ice", 0.2, IsLocal=True),
            fx.shock_ring(0.5, "#2f9bff", 0.4, Facing="Camera", IsLocal=True, rate=5, Loops=False, Duration=1.1),
            components=fx.pooled(1.6),
        ),
    )
    fx.save(
        f"{OUTPUT}/bounce",
        "A blow that no guard lets through.",
        fx.effect(
            fx.flash(0.8, "ice", 0.14),
            fx.sparks(14, 6, "ice", 0.04, 0.25, Gravity=0.4, Source="Sphere"),
            components=fx.pooled(SECONDS),
        ),
    )
    fx.save(
        f"{OUTPUT}/answer",
        "Warns of the heavy blow that comes out of a guard.",
        fx.effect(
            fx.flash(1.6, "laser", 0.4, IsLocal=True),
            fx.shock_ring(0.5, "laser", 0.3, Facing="Camera", IsLocal=True),
            *(alarm(side) for side in (-1, 1)),
            fx.sound("Assets/combat/sounds/warning_1.ogg", 30),
            components=fx.pooled(1.1),
        ),
    )
    fx.save(
        f"{OUTPUT}/landing_dust",
        "Dust and grit below feet that have come down; larger from higher up.",
        fx.effect(
            fx.dust_ring(1.3, "dust", 20, Lifetime=[0.5, 1.1]),
            fx.debris(8, 3.2, size=0.05, seconds=0.7, Collides=False, up=True, Angle=70),
            components=fx.pooled(1.6),
        ),
    )


if __name__ == "__main__":
    main()
