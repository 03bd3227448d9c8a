# Compiler, linker and cache settings that hold for everything, and the functions that add programs.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_DEPEND=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  # What the cache needs to know of precompiled headers.
  add_compile_options("$<$<CXX_COMPILER_ID:Clang>:SHELL:-Xclang -fno-pch-timestamp>"
                      $<$<CXX_COMPILER_ID:GNU>:-fpch-preprocess>)
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Asking a shared pointer for its object's type has no side effects, whatever the compiler fears.
add_compile_options(-Wall -Wextra -fno-strict-aliasing $<$<CXX_COMPILER_ID:Clang>:-Wno-potentially-evaluated-expression>)
if(CMAKE_BUILD_TYPE STREQUAL "Debug")
  add_compile_options(-g1)
endif()
if(CLIENT_SANITIZE)
  add_compile_options(-fsanitize=${CLIENT_SANITIZE} -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${CLIENT_SANITIZE})
  if(CLIENT_SANITIZE MATCHES "undefined")
    add_compile_options(-fno-sanitize-recover=undefined)
  endif()
endif()

# client_program(NAME source...): a program linked with the whole client.
function(client_program name)
  add_executable(${name} ${ARGN})
  target_link_libraries(${name} PRIVATE client)
  target_precompile_headers(${name} REUSE_FROM precompiled_game)
endfunction()
