// The leak check names the functions that a block came from, which it can't once their library was unloaded: the
// driver for OpenGL stays.
extern "C" int dlclose(void*) { return 0; }
// What it learns of the libraries' thread storage is now and then wrong, and then it crashes.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
