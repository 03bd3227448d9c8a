// Linked into test programs that look for leaks: libraries stay loaded until the end, so that what they keep can be
// told from what we lose.
extern "C" int dlclose(void*) {
  return 0;
}
