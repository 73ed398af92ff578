"""The shared palette. Colours are written as sRGB hex and stored as linear vertex colours."""

HEX = {
    # neutrals
    'ink': '#232733',
    'slate': '#4a5263',
    'steel': '#8a94a3',
    'concrete': '#b9bcbb',
    'chalk': '#e9e6dc',
    'white': '#f7f5ef',
    'asphalt': '#50545e',
    'kerb': '#bab8b0',
    'pavement': '#94979a',
    # warm
    'brick': '#b5604a',
    'terracotta': '#d07f57',
    'sand': '#e3c79a',
    'cream': '#f2e2bf',
    'amber': '#f4ae3d',
    'coral': '#e8624f',
    'red': '#c63d3d',
    'wood': '#9b6a47',
    'bark': '#6d4c3c',
    'plum': '#6b3f5b',
    # cool
    'leaf': '#6fa44d',
    'moss': '#4b7d48',
    'mint': '#9fcfb0',
    'teal': '#2f8c8c',
    'sky': '#7fb6d6',
    'blue': '#3f74b5',
    'navy': '#2b3a67',
    'indigo': '#434a9c',
    # super powers
    'violet': '#9a5fe0',
    'acid': '#a8e03a',
    # people
    'skin_a': '#e9b48d',
    'skin_b': '#a86f4c',
    'skin_c': '#f2c7a4',
    'hair_a': '#4a3028',
    'hair_b': '#26222a',
    'hair_c': '#c98d4b',
    'skin_d': '#7b4c36',
    'hair_d': '#9c4326',
    'hair_e': '#a7a6a8',
    'lip': '#c77b66',
}
# What the player can choose for the hero's arm bands
HERO_COLOURS = [[0.25, 0.45, 0.71, 1], [0.78, 0.24, 0.24, 1], [0.44, 0.64, 0.3, 1], [0.42, 0.25, 0.5, 1]]


def linear(name):
    """Linear RGBA of a palette colour; 'navy*0.8' darkens or lightens it."""
    name, _, factor = name.partition('*')
    h = HEX[name]
    srgb = [int(h[i : i + 2], 16) / 255 for i in (1, 3, 5)]
    k = float(factor or 1)
    return tuple(
        round(min(1.0, k * (c / 12.92 if c <= 0.04045 else ((c + 0.055) / 1.055) ** 2.4)), 5) for c in srgb
    ) + (1.0,)


# What Ground.shader lays over level faces of these colours: slabs, the facets of lawns and soil, patched asphalt, or
# the stained concrete of yards
SLABS, FACETS, PATCHES, YARDS = 0.75, 0.5, 0.25, 0
GROUND_PATTERNS = {
    **dict.fromkeys(('pavement', 'chalk'), SLABS),
    **dict.fromkeys(('leaf', 'moss', 'sand', 'bark', 'amber', 'terracotta', 'wood', 'steel'), FACETS),
    'asphalt': PATCHES,
    'concrete': YARDS,
}


def ground(name):
    """A palette colour whose alpha picks the ground's pattern."""
    return (*linear(name)[:3], GROUND_PATTERNS.get(name.partition('*')[0], 1.0))


# Everything wears 'World'; the others exist because the game treats them differently.
# Their colours are stored in the vertices too, so that one material can draw everything.
# file: the material's own file, in place of what stands here.
MATERIALS = {
    'World': dict(color=(1, 1, 1, 1), roughness=0.85),
    'Ground': dict(color=(1, 1, 1, 1), roughness=0.85, file='Assets/world/Ground.material'),
    'Wall': dict(color=(1, 1, 1, 1), roughness=0.85, file='Assets/city/Wall.material'),
    'Room': dict(color=(0.09, 0.16, 0.24, 1), roughness=0.85, file='Assets/lighting/Room.material'),
    'Neon': dict(color=(1, 0.8, 0.5, 1), roughness=0.85, file='Assets/lighting/Neon.material'),
    'Glass': dict(color=linear('sky')[:3] + (0.32,), roughness=0.1, blend=True),
    'Window': dict(color=(0.09, 0.16, 0.24, 1), roughness=0.15),
    'WindowLit': dict(color=(0.09, 0.16, 0.24, 1), roughness=0.15),  # somebody is at home in the evening
    'Rubber': dict(color=linear('ink'), roughness=0.95),
    'Sea': dict(color=(0.1, 0.4, 0.5, 1), roughness=0.1),
    'GlowFire': dict(color=(1, 0.35, 0.05, 1), glow=(1, 0.33, 0.03), roughness=0.8),
    'GlowIce': dict(color=(0.4, 0.8, 1, 1), glow=(0.25, 0.7, 1), roughness=0.8),
    'GlowMagic': dict(color=(0.3, 0.05, 0.8, 1), glow=(0.5, 0.1, 1), roughness=0.8),
    'Ice': dict(color=(0.5, 0.78, 0.95, 1), glow=(0.06, 0.14, 0.22), roughness=0.15),
    'Void': dict(color=(0.002, 0, 0.006, 1), roughness=1),
    'LampWhite': dict(color=(1, 0.93, 0.75, 1), glow=(1, 0.86, 0.6), roughness=0.4),
    'LampRed': dict(color=linear('red'), glow=(0.5, 0.03, 0.02), roughness=0.4),
    'LampAmber': dict(color=linear('amber'), glow=(0.6, 0.25, 0.02), roughness=0.4),
    'LampGreen': dict(color=(0.05, 0.6, 0.25, 1), glow=(0.02, 0.35, 0.12), roughness=0.4),
    'LampBlue': dict(color=(0.05, 0.2, 0.8, 1), glow=(0.02, 0.1, 0.6), roughness=0.4),
}
