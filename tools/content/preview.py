"""Pictures of a mesh file, to judge by eye:
xvfb-run -a blender -b --python-exit-code 1 -P preview.py -- FILE OUT.png [view=front|side|back|three] [clip=NAME] [frames=8]
[gallery=1] [node=NAME,NAME] [size=480] [turn=DEGREES] [high=DEGREES]"""
import math
import os
import sys
import tempfile

import bmesh
import bpy
import numpy as np
from mathutils import Vector

np.bool = bool  # Blender 3.4's importer still asks numpy for it
args = sys.argv[sys.argv.index('--') + 1 :]
path, out = args[:2]
option = dict(a.split('=', 1) for a in args[2:])
size = int(option.get('size', 480))

bpy.ops.wm.read_factory_settings(use_empty=True)
bpy.ops.import_scene.gltf(filepath=path)
scene = bpy.context.scene
if 'clips' in option:  # moves by another file's clips
    own = set(bpy.data.objects)
    bpy.ops.import_scene.gltf(filepath=option['clips'])
    for o in set(bpy.data.objects) - own:
        bpy.data.objects.remove(o)
scene.render.fps = 30
if 'node' in option:
    keep = set()
    for name in option['node'].split(','):
        top = bpy.data.objects[name]
        keep |= {top, *top.children_recursive}
    for o in list(bpy.data.objects):
        if o not in keep:
            bpy.data.objects.remove(o)
for o in list(bpy.data.objects):
    if o.name.endswith('_col') or o.name.startswith('Icosphere'):
        bpy.data.objects.remove(o)
for o in bpy.data.objects:
    if option.get('hide') and o.type == 'MESH':
        mesh = bmesh.new()
        mesh.from_mesh(o.data)
        gone = [f for f in mesh.faces if o.data.materials[f.material_index].name == option['hide']]
        bmesh.ops.delete(mesh, geom=gone, context='FACES')
        mesh.to_mesh(o.data)
    if o.name in option.get('open', '').split(','):
        o.rotation_mode = 'XYZ'
        o.rotation_euler.z += math.radians(-65 if o.name.endswith('Left') else 65)
meshes = [o for o in bpy.data.objects if o.type == 'MESH']

scene.render.engine = 'BLENDER_WORKBENCH'
shading = scene.display.shading
shading.light, shading.color_type = 'STUDIO', 'VERTEX'
shading.show_cavity, shading.cavity_type, shading.show_shadows = True, 'WORLD', True
shading.shadow_intensity = 0.35
for o in meshes:
    if o.data.color_attributes:
        o.data.color_attributes.active_color = o.data.color_attributes[0]
scene.display.render_aa = '8'
scene.view_settings.view_transform = 'Standard'
scene.view_settings.exposure = 0.5
scene.render.resolution_x = scene.render.resolution_y = size
scene.render.film_transparent = False
world = bpy.data.worlds.new('W')
scene.world = world
world.color = (0.42, 0.5, 0.55)
shading.background_type = 'WORLD'

camera = bpy.data.objects.new('Camera', bpy.data.cameras.new('Camera'))
scene.collection.objects.link(camera)
scene.camera = camera
camera.data.type = 'ORTHO' if 'ortho' in option else 'PERSP'
camera.data.lens = 70


def bounds():
    deps = bpy.context.evaluated_depsgraph_get()
    points = []
    for o in meshes:
        e = o.evaluated_get(deps)
        m = e.to_mesh()
        co = np.empty(len(m.vertices) * 3)
        m.vertices.foreach_get('co', co)
        points.append((np.c_[co.reshape(-1, 3), np.ones(len(m.vertices))] @ np.array(e.matrix_world).T)[:, :3])
        e.to_mesh_clear()
    points = np.concatenate(points)
    return points.min(0), points.max(0)


def around(box):
    x, y, z, r = map(float, box.split(','))
    return np.array([x - r, y - r, z - r]), np.array([x + r, y + r, z + r])


def shoot(turn, high, name, low, top):
    centre, reach = Vector((low + top) / 2), float(np.linalg.norm(top - low)) / 2
    a, b = math.radians(turn), math.radians(high)  # the figure faces -y here
    way = Vector((math.sin(a) * math.cos(b), -math.cos(a) * math.cos(b), math.sin(b)))
    distance = reach / math.sin(camera.data.angle / 2) * float(option.get('zoom', 1)) * 0.95
    camera.location = centre + way * distance
    camera.rotation_euler = (-way).to_track_quat('-Z', 'Y').to_euler()
    camera.data.clip_end = distance * 4
    camera.data.ortho_scale = reach * 2
    scene.render.filepath = name
    bpy.ops.render.render(write_still=True)
    image = bpy.data.images.load(name)
    pixels = np.array(image.pixels[:]).reshape(size, size, 4)
    bpy.data.images.remove(image)
    os.remove(name)
    return pixels


VIEWS = {'front': 0, 'three': 35, 'side': 90, 'back': 180}
temp = tempfile.mktemp(suffix='.png')
shots = []
views = option.get('view', 'three' if 'clip' in option else 'front,three,side,back').split(',')
high = float(option.get('high', 8))
if 'clip' in option:
    rig = next(o for o in bpy.data.objects if o.type == 'ARMATURE')
    rig.animation_data_create()
    for track in rig.animation_data.nla_tracks:
        track.mute = True
    action = next(
        a
        for a in bpy.data.actions
        if a.name.split('_')[0] == option['clip']
        or a.name.startswith(option['clip'] + '_' + rig.name)
        or a.name == option['clip']
    )
    rig.animation_data.action = action
    first, last = action.frame_range
    count = int(option.get('frames', 8))
    for view in views:
        for n in range(count):
            frame = first + (last - first) * n / count
            scene.frame_set(int(frame), subframe=frame % 1)
            low, top = bounds()
            root = rig.matrix_world @ rig.pose.bones['Root'].matrix
            spot = np.array(root.translation)
            half = float(option.get('half', 1.0))
            low, top = spot + (-half * 0.6, -half * 0.6, 0), spot + (half * 0.6, half * 0.6, 1.9 * half)
            shots.append(shoot(VIEWS[view], high, temp, low, top))
elif 'gallery' in option:  # every top-level object alone, with its name
    everything = meshes
    for top in sorted(
        (o for o in bpy.data.objects if o.parent is None and o.type == 'MESH'),
        key=lambda o: option.get('node', '').split(',').index(o.name) if 'node' in option else 0,
    ):
        for o in everything:
            o.hide_render = o != top and o not in top.children_recursive
        meshes = [o for o in everything if not o.hide_render]
        shots += [shoot(VIEWS[v] if v in VIEWS else float(v), high, temp, *bounds()) for v in views]
else:
    for view in views:
        shots.append(
            shoot(
                VIEWS.get(view, 0) if view in VIEWS else float(view),
                high,
                temp,
                *(around(option['at']) if 'at' in option else bounds())
            )
        )
across = int(option.get('across', min(len(shots), 4 if 'clip' not in option else int(option.get('frames', 8)))))
while len(shots) % across:
    shots.append(np.zeros_like(shots[0]))
rows = [np.concatenate(shots[i : i + across], 1) for i in range(0, len(shots), across)]
sheet = np.concatenate(rows[::-1], 0)
image = bpy.data.images.new('Sheet', sheet.shape[1], sheet.shape[0])
image.pixels = sheet.ravel().tolist()
image.filepath_raw, image.file_format = out, 'PNG'
image.save()
