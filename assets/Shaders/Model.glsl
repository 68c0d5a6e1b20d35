// For models: the vertex stage, with bones.
VARYING vec2 uv;
VARYING vec2 second_uv;
VARYING vec4 color;
VARYING vec3 position;  // in the world, as is:
VARYING vec3 normal;

#ifdef VERTEX
invariant gl_Position;  // what was drawn with one shader may be drawn over with another
#ifndef PLACED
uniform int _is_bent;  // by several bones
layout(std140) uniform Bones { mat4 _bones[256]; };

mat4 PlaceOfVertex() {
  if (_is_bent == 0) return _place;
  ivec4 bones = ivec4(a_joints);
  return _bones[bones.x] * a_weights.x + _bones[bones.y] * a_weights.y + _bones[bones.z] * a_weights.z +
         _bones[bones.w] * a_weights.w;
}

// For directions that stand upright on surfaces, also where the place stretches or mirrors.
mat3 TurnOf(mat4 place) {
  vec3 x = place[0].xyz, y = place[1].xyz, z = place[2].xyz;
  vec3 across = cross(y, z);
  return mat3(across, cross(z, x), cross(x, y)) * (dot(x, across) < 0.0 ? -1.0 : 1.0);
}

#endif

void main() {
  uv = a_uv;
  second_uv = a_inside;
  color = a_color;
#ifdef PLACED  // stands in the world already
  normal = a_normal;
  position = a_position;
#else
  mat4 place = PlaceOfVertex();
  mat3 turn = TurnOf(place);
  normal = normalize(turn * a_normal);
  position = (place * vec4(a_position, 1.0)).xyz;
#endif
  gl_Position = _projection * (_view * vec4(position, 1.0));
#ifdef OUTLINE
  // As wide everywhere in the picture. a_tangent leads outwards without a gap at hard edges.
  float pixel = 2.0 * gl_Position.w / (_projection[1][1] * _pixel_size.y);
  position += normalize(turn * a_tangent.xyz) * pixel * _width;
  gl_Position = _projection * (_view * vec4(position, 1.0));
#endif
}
#endif
