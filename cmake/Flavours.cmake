# The three ways to build: "release" to play and measure, "test" with sanitizers, "fuzz" with libFuzzer.
set(FLAVOUR release CACHE STRING "release, test or fuzz")

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

# Everything can end up in the shared library, which exports only what it names. Fights must give the same
# floats on every machine, so multiplications and additions are never fused.
add_compile_options(-fPIC -fvisibility=hidden -fvisibility-inlines-hidden -ffp-contract=off -pipe)
add_compile_options(-Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Werror)
# Packages ask for these; a precompiled header is only usable where they are the same.
add_compile_options(-pthread -D_REENTRANT -DGTEST_HAS_PTHREAD=1)
add_link_options(-fuse-ld=mold)
# Thin archives name their objects instead of copying them, which makes a small change quick to link.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <LINK_FLAGS> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_FINISH "")
include_directories(${PROJECT_SOURCE_DIR})

set(PACK_DIR ${PROJECT_SOURCE_DIR}/build/pack)
set(output_root ${PROJECT_BINARY_DIR})

if(FLAVOUR STREQUAL "release")
  # GCC 12 reports overlaps and overflows inside std::string that are none.
  add_compile_options(-O2 -g1 -DNDEBUG -Wno-restrict -Wno-stringop-overflow -Wno-maybe-uninitialized)
  set(output_root ${PROJECT_SOURCE_DIR}/build)
else()
  set(sanitizers -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all)
  add_compile_options(${sanitizers} -g1 -fno-omit-frame-pointer -D_GLIBCXX_ASSERTIONS)
  add_link_options(${sanitizers})
  if(FLAVOUR STREQUAL "fuzz")
    add_compile_options(-O1 -fsanitize=fuzzer-no-link -Wno-error)
  else()
    # The sanitizers' tables hold millions of addresses. At a fixed place a program needs no list of them,
    # which would be a third of its size and be worked through at the start of every test.
    string(APPEND CMAKE_EXE_LINKER_FLAGS " -no-pie")
  endif()
endif()

set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${output_root}/bin)
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${output_root}/lib)

# The cache is shared between checkouts, and works with precompiled headers only with these settings.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
      CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
      ${CCACHE})
  if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    add_compile_options(-fpch-preprocess)
  endif()
endif()
