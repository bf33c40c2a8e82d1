# Clang blames the users of std::stable_sort for what libstdc++ does inside. Records are made by naming only the fields that matter.
set(ENGIO_WARNINGS -Wall -Wextra -Werror -Wno-deprecated-declarations -Wnon-virtual-dtor -Woverloaded-virtual -Wimplicit-fallthrough -Wno-missing-designated-field-initializers)
if(NOT PROJECT_IS_TOP_LEVEL)
    set(ENGIO_WARNINGS -w)  # a host's engineer has no use for them
endif()

option(ENGIO_SINGLE_FILES "Compile each file alone instead of each folder as one unit, which finds missing includes" OFF)

# Gives a target all sources below a folder, but for Main.cpp. Reading headers takes most of the compiler's time, so the files
# of each folder are compiled as one unit: names in their anonymous namespaces must differ.
# CMake's own unity build writes absolute paths into its units, with which two checkouts would share nothing in ccache.
function(engio_sources target root)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${root} ${root}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "(^|/)Main\\.cpp$")
    target_compile_options(${target} PRIVATE ${ENGIO_WARNINGS})
    if(ENGIO_SINGLE_FILES)
        list(TRANSFORM sources PREPEND ${root}/)
        target_sources(${target} PRIVATE ${sources})
        return()
    endif()

    string(REGEX REPLACE "^Engio" "" name ${target})
    set(units)
    foreach(source IN LISTS sources)
        cmake_path(GET source PARENT_PATH folder)
        string(REPLACE "/" "." unit "${name}/${folder}")
        file(RELATIVE_PATH path ${CMAKE_CURRENT_BINARY_DIR} ${root}/${source})
        string(APPEND text_${unit} "#include \"${path}\"\n")
        list(APPEND units ${unit})
    endforeach()
    list(REMOVE_DUPLICATES units)
    foreach(unit IN LISTS units)
        file(CONFIGURE OUTPUT ${unit}.cpp CONTENT "${text_${unit}}")
        target_sources(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/${unit}.cpp)
    endforeach()
endfunction()

# Folders with loops over every vertex, object or byte of JSON: unoptimised, they would slow down each test that opens the town.
function(engio_always_optimise name)
    foreach(folder IN LISTS ARGN)
        string(REPLACE "/" "." unit "${name}/${folder}")
        set_source_files_properties(${CMAKE_CURRENT_BINARY_DIR}/${unit}.cpp PROPERTIES COMPILE_OPTIONS $<$<CONFIG:Debug>:-O1>)
    endforeach()
endfunction()

# One of our own libraries, to be linked as Engio::Name. Whoever links it sees its headers as "Folder/Class.h", nobody else does.
# The target itself is EngioName, since a host's project may well have a Core or an Engine of its own.
function(engio_library name)
    add_library(Engio${name} STATIC)
    add_library(Engio::${name} ALIAS Engio${name})
    engio_sources(Engio${name} ${CMAKE_CURRENT_SOURCE_DIR})
    target_include_directories(Engio${name} PUBLIC ${CMAKE_CURRENT_SOURCE_DIR})
    target_link_libraries(Engio${name} PUBLIC ${ARGN})
endfunction()

# A program with its entry point in Main.cpp. Every other source below the folder belongs to the library of the same folder.
function(engio_program name)
    add_executable(${name} Main.cpp)
    target_compile_options(${name} PRIVATE ${ENGIO_WARNINGS})
    target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
