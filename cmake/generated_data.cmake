# Tables, databases and requests, written from the schemas beside their hand-written parts.
find_package(Python3 REQUIRED COMPONENTS Interpreter)
file(GLOB schema_tools CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/schema/*.py)

# schema_classes(KIND FOLDER FLOOR extra...): the classes of FOLDER's schemas; extra files are those that no
# schema gives its name to.
function(schema_classes kind folder floor)
  file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.schema)
  set(output ${CMAKE_BINARY_DIR}/generated/${folder})
  set(files ${ARGN})
  foreach(schema IN LISTS schemas)
    get_filename_component(stem ${schema} NAME_WE)
    if(kind STREQUAL "requests")
      list(APPEND files ${stem}_requests.cpp)
      file(STRINGS ${schema} services REGEX "^service ")
      foreach(service IN LISTS services)
        string(REGEX REPLACE "^service ([A-Za-z]+).*" "\\1" service ${service})
        string(REGEX REPLACE "([A-Z])" "_\\1" service ${service})
        string(TOLOWER ${service} service)
        string(SUBSTRING ${service} 1 -1 service)
        list(APPEND files ${service}.h)
      endforeach()
    else()
      list(APPEND files ${stem}.h ${stem}.cpp)
    endif()
  endforeach()
  list(REMOVE_DUPLICATES files)  # the generator says what is wrong with a service in two files
  list(TRANSFORM files PREPEND ${output}/)
  add_custom_command(
    OUTPUT ${files}
    COMMAND ${Python3_EXECUTABLE} -B ${CMAKE_SOURCE_DIR}/tools/schema/generate.py ${kind}
            ${CMAKE_SOURCE_DIR}/src/${folder} ${output}
    DEPENDS ${schemas} ${schema_tools}
    COMMENT "Generating ${folder}" VERBATIM)
  add_custom_target(generate_${kind} DEPENDS ${files})
  set_property(GLOBAL APPEND PROPERTY generators generate_${kind})
  list(FILTER files INCLUDE REGEX "\\.cpp$")
  set_property(GLOBAL APPEND PROPERTY generated_${floor} ${files})
endfunction()

schema_classes(config data/config data table_catalogue.cpp)
schema_classes(database data/db data db_refer.cpp)
schema_classes(requests net/requests net all.h samples.inc)
