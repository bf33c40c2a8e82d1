# Clang blames the users of std::stable_sort for what libstdc++ does inside. Records are made by naming only the fields that matter.
set(ENGIO_WARNINGS -Wall -Wextra -Werror -Wno-deprecated-declarations -Wnon-virtual-dtor -Woverloaded-virtual -Wimplicit-fallthrough -Wno-missing-designated-field-initializers)

# Our own libraries: all sources below one folder. Who links a library sees its headers as "Folder/Class.h", nobody else does.
function(engio_sources target)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/*.h)
    list(FILTER sources EXCLUDE REGEX "/Main\\.cpp$")
    target_sources(${target} PRIVATE ${sources})
    target_compile_options(${target} PRIVATE ${ENGIO_WARNINGS})
endfunction()

function(engio_library name)
    add_library(${name} STATIC)
    engio_sources(${name})
    target_include_directories(${name} PUBLIC ${CMAKE_CURRENT_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${ARGN})
endfunction()

# A program with its entry point in Main.cpp. Every other source below the folder belongs to the library of the same folder.
function(engio_program name)
    add_executable(${name} Main.cpp)
    target_compile_options(${name} PRIVATE ${ENGIO_WARNINGS})
    target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
