// Which of all instances this is: counted from the draw's first, also when a buffer says how many and from where.
#ifdef VERTEX
uniform int _FirstInstance;
layout(std140) uniform ArgumentsBlock { uvec4 _IndirectFirst; };
int InstanceId() { return gl_InstanceID + _FirstInstance + int(_IndirectFirst.x); }
#endif
