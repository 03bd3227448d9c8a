# Code that is written at build time. Each generator has a file of its own, which adds its sources to the
# global property generated_<floor> and its target to the property generators.
file(GLOB parts CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/generated_*.cmake)
foreach(part IN LISTS parts)
  include(${part})
endforeach()
