// What the build with sanitizers does not count as leaks: memory that drivers and the desktop keep until the program
// ends. They are named by their library, so libraries stay loaded.
extern "C" {

int dlclose(void*) { return 0; }

const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libEGL\nleak:libGLX\nleak:libdrm\nleak:libdbus\nleak:libpulse\n";
}
}
