"""The marker that stands on a teleport."""

import fx

OUTPUT = 'templates/effects'
COLOR = '#a64dff'  # neither the sky nor the ground has it, by day or night

if __name__ == '__main__':
    layers = (
        fx.line(1.3, fx.rgba(COLOR, 0.6), length=2.8, name='column', near=5, up=True),
        fx.shock_ring(1.5, COLOR, 1.3, rate=1.4, count=0),
        fx.vortex(1, COLOR, up=True, at=(0, 0.2, 0)),
        fx.motes(0.7, COLOR, rate=14, at=(0, 1, 0)),
    )
    fx.save('templates/effects/teleport_marker', '', fx.effect(*layers, components=fx.gameplay_effect()))
