"""What shows the weight of bodies: blows that land, and feet that come down from high up."""

import fx
from confetti import confetti, wool

OUTPUT = "templates/effects"

SECONDS = 0.8


def main():
    fx.save(
        f"{OUTPUT}/blow",
        "A blow that lands; twice as large for the last one of a combo.",
        fx.effect(
            fx.flash(0.9, "flash", 0.1),
            fx.shock_ring(0.3, "white", 0.14, Facing="Camera", at=(0, 0, 0.05)),
            fx.sparks(16, 7, "flash", 0.04, 0.22, Gravity=0.4, Source="Sphere"),
            fx.smoke(0.2, "dust", 4, 0.45, 0.7, Wind=None, Speed=[0.8, 2.4]),
            fx.particles(
                "stars",
                5,
                "amber",
                "holy",
                Source="Sphere",
                Radius=0.05,
                Speed=[1.5, 4],
                Drag=2.5,
                Gravity=0.5,
                Size=[0.08, 0.14],
                Lifetime=[0.35, 0.6],
                Spin=[-300, 300],
                SizeOverLife=fx.SHRINK,
                Look=fx.look("Star", brightness=1.3),
            ),
            components=fx.pooled(SECONDS),
        ),
    )
    fx.save(
        f"{OUTPUT}/death",
        "Somebody died, or was cut: he bursts like a party popper.",
        fx.effect(*confetti(36, 4, 0.06, 1.3), wool(5, 2, 0.2), components=fx.gameplay_effect(1.6)),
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
