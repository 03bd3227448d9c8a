pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
target_link_libraries(assets_tests PRIVATE PkgConfig::HTTPLIB)  # a content server for portraits
