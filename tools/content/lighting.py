"""The voxel lighting's settings for each graphic quality, and lights that other generators share."""

import fx

OUTPUT = 'lighting'

STREET_LAMP = {
    'm_type': 'Spot',
    'm_rendering': 'DayNight',
    'm_color': [1, 0.8, 0.52, 1],
    'm_range': 20,
    'm_angle': 0.96,
    'm_strenght': 5,
}
SHOP_WINDOW = {
    'm_type': 'Spot',
    'm_rendering': 'DayNight',
    'm_color': [1, 0.72, 0.42, 1],
    'm_range': 9,
    'm_angle': 0.95,
    'm_strenght': 2.2,
    'm_HasBulb': False,
}
# By graphic quality: shader quality, light volume, milliseconds between updates of the lights and of the occlusion.
QUALITIES = {
    'Low': ('Low', (16, 16, 16), 100, None),
    'Medium': ('Low', (32, 24, 24), 100, 500),
    'High': ('Low', (32, 24, 32), 100, 400),
    'VeryHigh': ('High', (64, 48, 48), 30, 100),
}


# Vehicles whose own generators give them no lamp: height and distance ahead of the lamps, the beam's range, the metres
# between them, the part that they turn with, and whether they burn without a driver
HEADLIGHTS = {
    'rides/motorbike': (1.0, 1.1, 22, 0),
    'rides/police_motorbike': (1.0, 1.1, 22, 0),
    'rides/scooter': (1.0, 1.0, 18, 0),
    'heavy/WaterCannon': (1.2, 3.0, 26),
    'heavy/Tank': (1.4, 3.0, 26),
    'heavy/AcidTank': (1.4, 3.0, 26),
    'heavy/JetMech': (0.5, 1.5, 30, 1.2, 'cabin'),
    'heavy/RollerMech': (0.5, 1.5, 30, 1.2, 'cabin'),
    'ships/speedboat': (1.2, 2.6, 26),
    'ships/tugboat': (3.0, 7.0, 34),
    'ships/hovercraft': (1.0, 2.1, 22),
    'trains/locomotive_base': (2.0, 7.5, 40, 1.2, None, True),
}


def shader(name):
    return f'Assets/shaders/voxel/{name}.compute'


def shadow_box(low, high):
    """The component for a solid box between two corners."""
    center = [round((a + b) / 2, 3) for a, b in zip(low, high)]
    half = [round((b - a) / 2, 3) for a, b in zip(low, high)]
    return {'StaticShadowCaster': {'shadowType': 'box', 'box_center': [*center, 0], 'box_size': [*half, 0]}}


def contact_shadow(kind, **fields):
    """The component for a 'figure' or a 'vehicle'."""
    material = f'Assets/{OUTPUT}/{kind}_shadow.material'
    return {
        'ContactShadow': {'m_Material': material, 'm_Ground': ['Default', 'Ground', 'Climbable', 'NotClimb'], **fields}
    }


def headlight(height, ahead, reach, apart=1.2, part=None, always=False):
    beam = {'m_type': 'Spot', 'm_color': [1, 0.93, 0.78], 'm_strenght': 2.5, 'm_range': reach, 'm_angle': 0.4}
    if apart:
        beam['m_BulbsApart'] = apart
    lamp = {'active': False, 'position': [0, height, ahead], 'rotation': [10, 0, 0], 'components': {'VoxelLight': beam}}
    children = {'HeadLights': lamp}
    if part:
        children = {part: {'children': children}}
    switch = {'lights': ['#HeadLights']} | ({'ignoreVehicleMode': True} if always else {})
    return {'components': {'VehicleLights': switch}, 'children': children}


def lights(voxels, interval):
    return {
        'type': 'VoxelLightsFeature',
        'updateRateInMilliseconds': interval,
        'viewSpaceVoxelDimensions': dict(zip('xyz', voxels)),
        'm_clearClusterComputeShader': shader('ClearClusters'),
        'm_clusterComputeShader': shader('ClusterLights'),
        'm_computeShader': shader('RenderLights'),
        'm_copyColorComputeShader': shader('CopyLightColor'),
        'm_copyDirComputeShader': shader('CopyLightDirection'),
        'm_blurComputeShader': shader('BlurLights'),
        # The volume's eye is 10 m behind the camera, so nothing nearer than this is seen.
        'clusteredLightsSettings': dict(
            clustersX=8, clustersY=6, clustersZ=10, nearDistancePlane=9, farDistancePlane=160
        ),
        'blurSamples': 2 if voxels[0] > 32 else 0,
    }


def occlusion(interval):
    cascades = {
        f'sdfCascade{i}': {
            'volume': {'cascadeIndex': i, 'boxesPerChunk': 128 if i < 2 else 256},
            'RenderChunksPerTick': 16 if interval <= 100 else 64,
            **{f'sdf{step}Shader': shader(f'Sdf{step}') for step in ('Clear', 'Cull', 'Bake', 'Write')},
        }
        for i in range(4)
    }
    return {
        'type': 'SkyOcclusionFeature',
        'updateRateInMilliseconds': interval,
        'occlusionShadowsShader': shader('SkyOcclusion'),
        'clear3DRenderTexureShader': shader('ClearVolume'),
        'occlusionRemapMin': 0.1,
        'occlusionRemapMax': 0.95,
        'cascadesSettings': dict(cascade0=24, cascade1=56, cascade2=130, cascade3=300),
        **cascades,
    }


def main():
    def write(name, comment, value):
        return fx.write(f'{OUTPUT}/{name}.asset', comment, value)

    for name, (quality, voxels, light_interval, occlusion_interval) in QUALITIES.items():
        features = [write(f'{name}Lights', 'The light volume.', lights(voxels, light_interval))]
        if occlusion_interval:
            features.append(write(f'{name}Occlusion', 'Sky occlusion and far shadows.', occlusion(occlusion_interval)))
        settings = {'type': 'VoxelVolumeSettings', 'shaderQuality': quality, 'features': features}
        write(name, 'The voxel lighting of one graphic quality.', settings)
    for kind, darkness, core in ('figure', 0.5, 0), ('vehicle', 0.55, 0.55):
        material = {'shader': 'ContactShadow', 'values': {'_Darkness': darkness, '_Core': core}}
        fx.write(f'{OUTPUT}/{kind}_shadow.material', '', material)
    fx.write(f'{OUTPUT}/Room.material', 'The windows of houses.', {'shader': 'Window'})
    fx.write(f'{OUTPUT}/Neon.material', 'Signs and lines of light.', {'shader': 'Neon'})
    glow = {'shader': 'Particle', 'values': {'_Additive': 1, '_Shape': 1}}
    fx.write(f'{OUTPUT}/lamp_glow.material', '', glow)
    on_hips = contact_shadow('figure', m_Anchor='#Hips')
    fx.write('templates/human.blueprint.json.d/contact_shadow.json', '', {'components': on_hips})
    for name, lamp in HEADLIGHTS.items():
        fx.write(f'vehicles/{name}.blueprint.json.d/headlight.json', '', headlight(*lamp))


if __name__ == '__main__':
    main()
