#include "engine/core/Engine.h"

int main() { return 0; }
