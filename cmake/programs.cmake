# The functions that add programs, and that merge their sources into batches.
option(CLIENT_MERGE "Compile the files of a folder in batches; off, every file must include all that it uses"
       ON)
set(files_per_batch 12)  # on average, at most

# merge_by_folder(TARGET): compiles the target's files in batches, so that the headers and templates that a
# folder shares are compiled once. Local names must therefore differ within a folder.
#
# A file's batch follows from the hash of its name, and a growing folder only splits its batches in two. So a
# new file changes one batch, and never brings two older files together.
function(merge_by_folder target)
  if(NOT CLIENT_MERGE)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  list(FILTER sources INCLUDE REGEX "^/.*\\.cpp$")
  set(folders "")
  foreach(source IN LISTS sources)
    get_source_file_property(own_options ${source} COMPILE_OPTIONS)
    if(NOT own_options)
      get_filename_component(folder ${source} DIRECTORY)
      file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
      string(MAKE_C_IDENTIFIER ${folder} folder)
      list(APPEND folders ${folder})
      list(APPEND in_${folder} ${source})
    endif()
  endforeach()
  list(REMOVE_DUPLICATES folders)
  foreach(folder IN LISTS folders)
    add_batches(${target} ${folder} ${in_${folder}})
  endforeach()
endfunction()

# add_batches(TARGET NAME source...): replaces the sources by merged/TARGET/NAME_<number>.cpp.
function(add_batches target name)
  list(LENGTH ARGN files)
  math(EXPR needed "(${files} + ${files_per_batch} - 1) / ${files_per_batch}")
  set(count 1)
  while(count LESS needed)
    math(EXPR count "${count} * 2")
  endwhile()

  set(home ${CMAKE_BINARY_DIR}/merged/${target})
  set(batches "")
  foreach(source IN LISTS ARGN)
    get_filename_component(file ${source} NAME)
    string(MD5 hash ${file})
    string(SUBSTRING ${hash} 0 4 hash)
    math(EXPR batch "0x${hash} % ${count}")
    file(RELATIVE_PATH path ${home} ${source})
    string(APPEND batch_text_${batch} "#include \"${path}\"\n")
    list(APPEND batches ${batch})
  endforeach()
  list(REMOVE_DUPLICATES batches)
  foreach(batch IN LISTS batches)
    file(CONFIGURE OUTPUT ${home}/${name}_${batch}.cpp CONTENT "${batch_text_${batch}}")
    target_sources(${target} PRIVATE ${home}/${name}_${batch}.cpp)
  endforeach()
  set_source_files_properties(${ARGN} PROPERTIES HEADER_FILE_ONLY ON)
endfunction()

# client_program(NAME source...): a program linked with the whole client.
function(client_program name)
  add_executable(${name} ${ARGN})
  target_link_libraries(${name} PRIVATE client)
  target_precompile_headers(${name} REUSE_FROM precompiled_game)
  merge_by_folder(${name})
endfunction()

# engine_program(NAME source...): a tool that needs only `base` and `engine`, and so never waits for the game.
function(engine_program name)
  add_executable(${name} ${ARGN} $<TARGET_OBJECTS:client_base> $<TARGET_OBJECTS:client_engine>)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
  target_link_libraries(${name} PRIVATE dependencies)
  target_precompile_headers(${name} REUSE_FROM precompiled_base)
  merge_by_folder(${name})
endfunction()
