# Common settings for all targets: flags, precompiled header, compiler cache and schemas.

find_package(SDL2 REQUIRED)
find_package(SDL2_image REQUIRED)
find_package(SDL2_ttf REQUIRED)
find_package(SDL2_mixer REQUIRED)
find_package(CURL REQUIRED)
find_package(fmt REQUIRED)
find_package(spdlog REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(SQLiteCpp REQUIRED)
find_package(Threads REQUIRED)
find_package(ZLIB REQUIRED)
find_package(PkgConfig REQUIRED)
# Not named "PNG": newer versions of SDL2_image search for that themselves and would find this result in a second run.
pkg_check_modules(LIBPNG REQUIRED IMPORTED_TARGET libpng)
pkg_check_modules(ZIP REQUIRED IMPORTED_TARGET libzip)

# Java is only optional on the desktop.
if(ANDROID)
  find_package(JNI REQUIRED)
else()
  # Its headers are next to the compiler, where CMake only searches if JAVA_HOME is set.
  find_program(JAVAC javac)
  if(JAVAC AND NOT JAVA_HOME)
    file(REAL_PATH ${JAVAC} JAVA_HOME)
    cmake_path(APPEND JAVA_HOME ../.. OUTPUT_VARIABLE JAVA_HOME)
    cmake_path(NORMAL_PATH JAVA_HOME)
  endif()
  find_package(JNI QUIET COMPONENTS JVM)
endif()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(HOUSE_SANITIZE "" CACHE STRING "Value for -fsanitize")
set(HOUSE_GENERATED ${CMAKE_BINARY_DIR}/generated)
# Create the folder before the first build. Otherwise the compiler cache wouldn't reuse the results of that build, since
# it distinguishes whether the folder exists.
file(MAKE_DIRECTORY ${HOUSE_GENERATED})

# Warnings are errors with GCC 12, which .ci/run uses. Other compilers have other warnings, which players couldn't fix.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION MATCHES "^12[.]")
  set(strict -Werror)
endif()
# The last four warnings are wrong for std::string and std::variant if this compiler optimises.
add_compile_options(-Wall -Wextra -Wshadow -Wformat-nonliteral ${strict} -Wno-missing-field-initializers
                    -Wno-array-bounds -Wno-stringop-overflow -Wno-restrict -Wno-maybe-uninitialized -fno-omit-frame-pointer)
# All code can be linked into the phone's library. Hidden symbols keep that as fast as in a program.
add_compile_options(-fPIC -fvisibility=hidden)
if(NOT ANDROID)
  add_link_options(-fuse-ld=mold)
endif()
if(HOUSE_SANITIZE)
  add_compile_options(-fsanitize=${HOUSE_SANITIZE} -fno-sanitize-recover=all)
  add_link_options(-fsanitize=${HOUSE_SANITIZE})
endif()
include_directories(${CMAKE_SOURCE_DIR} ${HOUSE_GENERATED})

# All targets share one precompiled header. Write its source file only once. Otherwise ninja would compile it each time.
if(NOT EXISTS ${CMAKE_BINARY_DIR}/pch.cpp)
  file(WRITE ${CMAKE_BINARY_DIR}/pch.cpp "")
endif()
add_library(pch OBJECT ${CMAKE_BINARY_DIR}/pch.cpp)
target_precompile_headers(pch PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Precompiled.h)

# The compiler cache identifies the precompiled header by this checksum, so that all checkouts can share a cache.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  set_target_properties(pch PROPERTIES CXX_COMPILER_LAUNCHER "")
  file(SHA256 ${CMAKE_SOURCE_DIR}/cmake/Precompiled.h sum)
  file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/pch.dir/cmake_pch.hxx.gch.sum
       "${sum} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${HOUSE_SANITIZE}")
endif()

function(house_target target)
  target_precompile_headers(${target} REUSE_FROM pch)
  target_link_libraries(${target} PRIVATE Threads::Threads)
endfunction()

# house_library(NAME DIRECTORIES dir... [WITHOUT file_or_dir...] [LINK library...])
function(house_library name)
  cmake_parse_arguments(ARG "" "" "DIRECTORIES;WITHOUT;LINK" ${ARGN})
  set(sources)
  foreach(directory ${ARG_DIRECTORIES})
    # Use relative paths, since the checkout's path could contain special characters of regular expressions.
    file(GLOB_RECURSE found RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${directory}/*.cpp)
    file(GLOB_RECURSE schemas RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${directory}/*.fbs)
    foreach(other ${ARG_WITHOUT})
      list(FILTER found EXCLUDE REGEX "^${other}(/|$)")
      list(FILTER schemas EXCLUDE REGEX "^${other}(/|$)")
    endforeach()
    list(APPEND sources ${found})
    foreach(schema ${schemas})
      house_schema(${schema} header)
      list(APPEND sources ${header})
    endforeach()
  endforeach()
  if(NOT sources)
    file(WRITE ${CMAKE_BINARY_DIR}/${name}_empty.cpp "")
    set(sources ${CMAKE_BINARY_DIR}/${name}_empty.cpp)
  endif()
  add_library(${name} STATIC ${sources})
  house_target(${name})
  target_link_libraries(${name} PUBLIC ${ARG_LINK})
endfunction()

# Compiles a/b/Name.fbs to the header "a/b/Name_generated.h".
function(house_schema schema result)
  get_filename_component(directory ${schema} DIRECTORY)
  get_filename_component(name ${schema} NAME_WE)
  set(header ${HOUSE_GENERATED}/${directory}/${name}_generated.h)
  file(GLOB_RECURSE all CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/Classes/*.fbs)
  add_custom_command(OUTPUT ${header}
    COMMAND flatc --cpp --no-warnings --scoped-enums --keep-prefix -I ${CMAKE_SOURCE_DIR} -o ${HOUSE_GENERATED}/${directory} ${CMAKE_SOURCE_DIR}/${schema}
    DEPENDS ${all} VERBATIM)
  set_property(GLOBAL APPEND PROPERTY HOUSE_SCHEMA_HEADERS ${header})
  set(${result} ${header} PARENT_SCOPE)
endfunction()
