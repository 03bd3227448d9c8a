# Code that is written at build time. Each generator has a file of its own, which adds its sources to the
# global property generated_<floor> and its target to the property generators.
file(GLOB parts CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/generated_*.cmake)
foreach(part IN LISTS parts)
  include(${part})
endforeach()

# All of them: what an editor needs before anything is compiled.
get_property(generators GLOBAL PROPERTY generators)
add_custom_target(generated)
add_dependencies(generated ${generators})
