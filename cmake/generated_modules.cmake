# ModuleRefer, written from the lines with which the game's modules register themselves.
find_package(Python3 REQUIRED COMPONENTS Interpreter)
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/game/*.cpp)
set(writer ${CMAKE_SOURCE_DIR}/tools/module_refer.py)
set(header ${CMAKE_BINARY_DIR}/generated/game/base/module_refer.h)
# Ninja doesn't notice that a module has gone: this list changes then.
set(names ${CMAKE_BINARY_DIR}/generated/game_sources.txt)
file(CONFIGURE OUTPUT ${names} CONTENT "${sources}" @ONLY)
add_custom_command(
  OUTPUT ${header}
  COMMAND ${Python3_EXECUTABLE} -B ${writer} ${CMAKE_SOURCE_DIR}/src/game ${header}
  DEPENDS ${sources} ${writer} ${names}
  COMMENT "Generating ModuleRefer" VERBATIM)
add_custom_target(generate_modules DEPENDS ${header})
set_property(GLOBAL APPEND PROPERTY generators generate_modules)
