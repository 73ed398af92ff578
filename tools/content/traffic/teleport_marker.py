"""The marker that stands on a teleport."""

import fx

OUTPUT = 'templates/effects'

if __name__ == '__main__':
    layers = fx.vortex(1, 'sky', up=True, at=(0, 0.2, 0)), fx.motes(0.7, 'sky', rate=14, at=(0, 1, 0))
    fx.save('templates/effects/teleport_marker', '', fx.effect(*layers, components=fx.gameplay_effect()))
