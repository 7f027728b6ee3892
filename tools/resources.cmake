# Resources: compiled into the library by the resource compiler, one script for each folder of resources/.
# C++ includes their ids as "resources/<folder>/Ids.h".
file(GLOB RC_SOURCES CONFIGURE_DEPENDS tools/rc/*.cpp)
add_executable(rc ${RC_SOURCES})

set_property(GLOBAL PROPERTY PANOPLY_RESOURCE_SCRIPTS 0)

# Compiles scripts into a target.
function(add_resources target)
    foreach(script ${ARGN})
        get_property(index GLOBAL PROPERTY PANOPLY_RESOURCE_SCRIPTS)
        math(EXPR next "${index} + 1")
        set_property(GLOBAL PROPERTY PANOPLY_RESOURCE_SCRIPTS ${next})
        math(EXPR first_image "${index} * 500 + 1")
        file(RELATIVE_PATH name ${PROJECT_SOURCE_DIR} ${script})
        string(MAKE_C_IDENTIFIER ${name} name)
        set(result ${PROJECT_BINARY_DIR}/resources/${name}.cpp)
        add_custom_command(
            OUTPUT ${result}
            COMMAND rc -I ${PROJECT_SOURCE_DIR}/src -I ${PROJECT_SOURCE_DIR} --first-image ${first_image} ${script} ${result}
            DEPENDS rc ${script}
            DEPFILE ${result}.d
            COMMENT "Compiling ${name}"
            VERBATIM)
        set_source_files_properties(${result} PROPERTIES SKIP_PRECOMPILE_HEADERS ON)
        target_sources(${target} PRIVATE ${result})
    endforeach()
endfunction()

file(MAKE_DIRECTORY ${PROJECT_BINARY_DIR}/resources)
include_directories(${PROJECT_SOURCE_DIR})
file(GLOB RESOURCE_SCRIPTS CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/resources/*/*.rc)
add_resources(panoply_library ${RESOURCE_SCRIPTS})

# The skinned themes' pictures and style texts.
file(GLOB SKIN_SOURCES CONFIGURE_DEPENDS tools/skins/*.cpp)
add_executable(skins ${SKIN_SOURCES})
set(SKINS ${PROJECT_BINARY_DIR}/resources/skins)
add_custom_command(
    OUTPUT ${SKINS}/Skins.rc
    COMMAND skins ${PROJECT_SOURCE_DIR}/tools/skins ${SKINS}
    DEPENDS skins tools/skins/palettes.txt tools/skins/Style.xml
    COMMENT "Drawing the skins"
    VERBATIM)
add_resources(panoply_library ${SKINS}/Skins.rc)

# Not built by itself: it writes the cursor files of resources/ from their pictures.
add_executable(cursors EXCLUDE_FROM_ALL tools/cursors/main.cpp)
target_link_libraries(cursors PRIVATE panoply_library)
