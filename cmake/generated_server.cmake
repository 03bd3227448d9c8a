# The local server's structs, a header for each table, database and service. Only the schemas know which
# headers there are, so they are written while configuring, which a changed schema brings about.
find_package(Python3 REQUIRED COMPONENTS Interpreter)
file(GLOB_RECURSE schemas CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*.schema
     ${CMAKE_SOURCE_DIR}/server/*.schema)
set(writer ${CMAKE_SOURCE_DIR}/tools/schema/server_classes.py)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${schemas} ${writer}
             ${CMAKE_SOURCE_DIR}/tools/schema/schema.py ${CMAKE_SOURCE_DIR}/tools/schema/columns.py
             ${CMAKE_SOURCE_DIR}/server/columns.csv)
execute_process(COMMAND ${Python3_EXECUTABLE} -B ${writer} ${CMAKE_SOURCE_DIR}
                ${CMAKE_BINARY_DIR}/generated/server
                COMMAND_ERROR_IS_FATAL ANY)
