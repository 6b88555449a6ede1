set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_AUTORCC ON)

if(NOT WIN32)
  get_target_property(moc Qt6::moc IMPORTED_LOCATION)
  if(NOT moc)
    get_target_property(moc Qt6::moc IMPORTED_LOCATION_NONE)
  endif()
  configure_file(${CMAKE_CURRENT_LIST_DIR}/moc.sh.in ${PROJECT_BINARY_DIR}/moc @ONLY
    FILE_PERMISSIONS OWNER_READ OWNER_WRITE OWNER_EXECUTE)
endif()

add_library(rivton_options INTERFACE)
target_compile_definitions(rivton_options INTERFACE QT_NO_CAST_TO_ASCII QT_NO_CAST_FROM_BYTEARRAY)
if(MSVC)
  # 4459: in a room that is compiled together, a local name may be that of another file's constant.
  target_compile_options(rivton_options INTERFACE /W4 /WX /wd4459 /utf-8 /permissive-)
else()
  target_compile_options(rivton_options INTERFACE -Wall -Wextra -Wpedantic -Werror -Wno-missing-field-initializers
    -Wfloat-conversion -Wshorten-64-to-32)
  if(NOT CMAKE_UNITY_BUILD) # else the constants of the room's other files count as hidden, too
    target_compile_options(rivton_options INTERFACE -Wshadow -Wshadow-field-in-constructor)
  endif()
endif()
if(RIVTON_SANITIZE)
  # Line tables are enough for a readable report and halve the size of the objects.
  target_compile_options(rivton_options INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer -gline-tables-only)
  target_link_options(rivton_options INTERFACE -fsanitize=address,undefined)
endif()

if(RIVTON_FUZZERS)
  # The fuzzer sees which lines an input reaches.
  target_compile_options(rivton_options INTERFACE -fsanitize=fuzzer-no-link)
endif()

# Compiles the files of one room together, as one unit: reading Qt's headers is three quarters of the work. A new file
# touches its own room's unit only. Names that are local to a file must therefore differ within a room.
# (CMake's own units name their files by absolute paths, which no other checkout finds in the compiler cache.)
function(join_rooms target)
  set_property(GLOBAL APPEND PROPERTY rivton_targets ${target})
  if(NOT CMAKE_UNITY_BUILD)
    return()
  endif()
  target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR})

  get_target_property(sources ${target} SOURCES)
  list(FILTER sources INCLUDE REGEX "\\.cpp$")
  list(SORT sources)
  set(rooms)
  foreach(source IN LISTS sources)
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${PROJECT_SOURCE_DIR} OUTPUT_VARIABLE file)
    cmake_path(GET file PARENT_PATH room)
    string(MAKE_C_IDENTIFIER "${room}" room)
    string(APPEND files_of_${room} "#include \"${file}\"\n")
    list(APPEND rooms ${room})
  endforeach()
  set_source_files_properties(${sources} PROPERTIES HEADER_FILE_ONLY ON)
  list(REMOVE_DUPLICATES rooms)
  foreach(room IN LISTS rooms)
    set(unit ${CMAKE_CURRENT_BINARY_DIR}/units/${room}.cpp)
    file(CONFIGURE OUTPUT ${unit} CONTENT "${files_of_${room}}" @ONLY)
    set_source_files_properties(${unit} PROPERTIES SKIP_AUTOGEN ON)
    target_sources(${target} PRIVATE ${unit})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD OFF)
endfunction()

# rivton_library(ui USES api Qt6::Widgets)
# rivton_library(drawing PLAIN USES construction Qt6::Gui)   without QObjects of its own: moc need not run
# Makes one folder a library, with its rooms: subfolders, one level deep. Its headers are included as
# "ui/controls/button.h", and only by libraries that use it: every library sees the headers of a folder through a link
# of its own, so a wrong include does not compile.
function(rivton_library name)
  cmake_parse_arguments(LIBRARY "PLAIN" "" "USES" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS *.cpp *.h *.qrc */*.cpp */*.h)
  list(FILTER sources EXCLUDE REGEX "/platform/[^/]+$") # each system adds its own
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$") # a program of its own
  if(NOT sources)
    add_library(${name} INTERFACE)
    return()
  endif()
  add_library(${name} STATIC ${sources})
  join_rooms(${name})
  if(NOT LIBRARY_PLAIN)
    set_target_properties(${name} PROPERTIES AUTOMOC ON)
    if(NOT WIN32)
      set_target_properties(${name} PROPERTIES AUTOMOC_EXECUTABLE ${PROJECT_BINARY_DIR}/moc)
    endif()
    # Moc is run again when a header that it knows changes; a new one has to be announced.
    set(known ${CMAKE_CURRENT_BINARY_DIR}/sources_of_${name}.txt)
    file(TOUCH ${known})
    file(READ ${known} before)
    if(NOT before STREQUAL "${sources}")
      file(WRITE ${known} "${sources}")
      file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
    endif()
  endif()
  target_link_libraries(${name} PUBLIC rivton_options ${LIBRARY_USES})
  if(WIN32)
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR})
  else()
    set(view ${PROJECT_BINARY_DIR}/include/${name})
    file(MAKE_DIRECTORY ${view})
    file(CREATE_LINK ${CMAKE_CURRENT_SOURCE_DIR} ${view}/${name} SYMBOLIC)
    target_include_directories(${name} PUBLIC ${view})
  endif()
endfunction()
