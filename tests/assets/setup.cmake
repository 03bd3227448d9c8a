pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
target_link_libraries(assets_tests PRIVATE PkgConfig::HTTPLIB)  # a content server for portraits
find_package(Python3 REQUIRED COMPONENTS Interpreter)
add_test(NAME ContentPacker.Bundles COMMAND ${Python3_EXECUTABLE} -B ${CMAKE_CURRENT_LIST_DIR}/bundles_test.py)
