// A surface that stands out: an animal in the scope.
#define OUTLINED
#include "surface.frag"
