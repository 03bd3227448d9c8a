// While leaks are looked for, libraries stay loaded until the end, so that what they keep can be told from
// what we lose.
#if __has_feature(address_sanitizer)
extern "C" int dlclose(void*) {
  return 0;
}
#endif
