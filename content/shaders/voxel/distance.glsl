// Distances are stored as 0..1: from one voxel inside a solid to three voxels outside.
const float VoxelsInside = 1.0, VoxelsOutside = 3.0;
float EncodeDistance(float voxels) { return clamp((voxels + VoxelsInside) / (VoxelsInside + VoxelsOutside), 0.0, 1.0); }
float DecodeDistance(float stored) { return stored * (VoxelsInside + VoxelsOutside) - VoxelsInside; }
