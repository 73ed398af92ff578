"""The templates of the drones, their station and the parcel."""
import fx
from heavy_kit import *
from heavy_models import ROTORS

OUTPUT = 'vehicles/drones'

PREVIEW = {'rotation': [20, 150, 0], 'scale': [170] * 3}  # canvas units for each metre


def drone(name, speed, *layers, **own):
    fields = {
        'type': 'Drone',
        'vehicleID': f'Vehicle.{name}',
        'sitPoint': '#seat',
        'cameraTarget': '#camera',
        'driverKickable': False,
    }
    components = {
        'Body': {'m_Mass': 8, 'm_Detection': 'Continuous'},
        'BoxCollider': box_collider((0, 0.03, 0), (1.1, 0.2, 1.1)),
        # It lands on this: a flat box that dives onto a road ends up below it.
        'SphereCollider': {'m_Center': [0, 0.15, 0], 'm_Radius': 0.36},
        'VehicleComponents': fields,
        'DroneFlight': {'m_Speed': speed, 'm_ClimbSpeed': 12},
        'DroneInputController': {'_droneController': '#/DroneFlight'},
        'DroneCameraPositionController': {'_cameraOffset': [0, 0.7, -3]},
        'DroneDriverVisibilityController': {},
        'AudioSource': fx.source('heavy/drone_loop', 40, loops=True, plays=True, volume=0.4),
    }
    spin = lambda x, z: {'RotateObject': {'axis': [0, 1, 0], 'rate': 1900 if x * z > 0 else -1900}}
    rotors = [mesh('Rotor', 'rotor', components=spin(x, z), at=(x, y, z)) for x, y, z in ROTORS]
    parts = mesh(name, 'hull'), rotors, fx.node('seat'), fx.node('camera', at=(0, 0.7, -3))
    template = vehicle(f'drones/{name}', components | own, *parts, *layers, tag='Drone')
    return record(name, 'Drone', template, transformSetting=PREVIEW)


def camera_drone():
    gimbal = fx.node(
        'gimbalMount', None, fx.node('gimbal', None, fx.node('lens', rotation=(10, 0, 0))), at=(0, -0.1, 0.25)
    )
    return drone(
        'CameraDrone',
        16,
        gimbal,
        DroneCameraModeController={'CameraHolder': '#lens', '_gyro': '#gimbal', '_angularSpeed': 180},
    )


def cargo_drone():
    reach = {
        'SphereCollider': {'m_Radius': 2.2, 'm_IsTrigger': True},
        'DronePackageDetector': {'_collider': '#detector/SphereCollider'},
    }
    rope = {'Line': {'m_Width': 0.025, 'm_Color': [0.14, 0.15, 0.2], 'm_Look': {'shape': 'Full', 'lit': 1}}}
    parts = [
        fx.node('detector', reach, at=(0, -0.6, 0), layer='IgnoreRaycast'),
        fx.node(
            'winch',
            rope,
            fx.node('follower', {'Body': {'m_IsKinematic': True, 'm_IsInterpolated': False}}),
            at=(0, -0.12, 0),
        ),
        fx.node('hook', at=(0, -0.5, 0)),
    ]
    module = {
        '_jointParent': '#winch',
        '_jointTarget': '#hook',
        '_jointFollower': '#follower',
        '_jointFollowerAngularSpeed': 40,
    }
    return drone(
        'CargoDrone',
        11,
        parts,
        DronePackageModule=module | {'_detector': '#detector/DronePackageDetector', '_rope': '#winch/Line'},
    )


def main():
    drones = [camera_drone(), cargo_drone()]
    catalogue('drones', drones=drones)
    parcel = {
        'Body': {'m_Mass': 2, 'm_IsKinematic': True, 'm_AngularDrag': 2},
        'BoxCollider': {'m_Size': [0.55, 0.5, 0.55]},
    }
    parcel['DronePackage'] = {'_rigidbody': '#/Body', '_collider': '#/BoxCollider'}
    save(
        'drones/parcel',
        mesh('Parcel', 'model'),
        components=parcel,
        tag='DronePackage',
        comment='Its origin is its middle.',
    )
    station = {'ExitPoint': '#exit', '_spawnpoint': '#pad', '_drones': [each['id'] for each in drones]}
    station |= {'interactionDistance': 3, 'icon': icon('CameraDrone'), 'titleID': TEXTS['DroneStation']}
    components = {
        'DroneStation': station,
        'BoxCollider': {'m_Center': [0, 0.75, -1.6], 'm_Size': [0.7, 1.5, 0.4], 'm_Sight': 'Fades'},
    }
    components['MapIcon'] = {'m_icon': 'Assets/map/icons/Drone.asset'}
    points = fx.node('exit', at=(1.9, 0.1, 0.4)), fx.node('pad', at=(0, 2.4, 1.5))
    save('drones/station', mesh('Station', 'model'), *points, components=components)


if __name__ == '__main__':
    main()
