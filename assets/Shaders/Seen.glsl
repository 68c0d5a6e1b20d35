// The colour of a point of a model, and whether it is seen at all.
#ifdef FRAGMENT
vec4 Painted() {
#ifdef HAS_main_tex
  return texture(_main_tex, uv) * color * _color;
#else
  return color * _color;
#endif
}

float Seen(float alpha) {
  // Stays where there are no holes: without it llvmpipe shades hidden points too, which takes half as long again.
  if (alpha < _cutoff) discard;
#ifdef HAS_HOLES
  if (_is_alpha > 0.5) {
    // Near the camera the model dissolves in a fine pattern, which needs no sorting.
    float way = _alpha_z_start_end.y - _alpha_z_start_end.x;
    float shown = clamp((distance(_eye, position) - _alpha_z_start_end.x) / max(way, 0.0001), 0.0, 1.0);
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    int turned = cell.x ^ cell.y;
    int rank = (turned & 1) << 3 | (cell.y & 1) << 2 | (turned & 2) | (cell.y & 2) >> 1;
    if (shown * 16.0 <= float(rank) + 0.5 && shown < 1.0) discard;
  }
#endif
  return alpha;
}
#endif
