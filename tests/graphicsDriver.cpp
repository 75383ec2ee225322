// The leak check names the functions that a block came from, which it can't once their library was unloaded: the
// driver for OpenGL stays.
extern "C" int dlclose(void*) { return 0; }
