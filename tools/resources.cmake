# What is compiled into the library: one script for each folder of resources/, and the skins.
# C++ includes their ids as "resources/<folder>/Ids.h".
include_directories(${PROJECT_SOURCE_DIR})
file(GLOB RESOURCE_SCRIPTS CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/resources/*/*.rc)
list(FILTER RESOURCE_SCRIPTS EXCLUDE REGEX "/demo/")
panoply_resources(panoply_library ${RESOURCE_SCRIPTS})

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
panoply_resources(panoply_library ${SKINS}/Skins.rc)

# Not built by itself: it writes the cursor files of resources/ from their pictures.
add_executable(cursors EXCLUDE_FROM_ALL tools/cursors/main.cpp)
target_link_libraries(cursors PRIVATE panoply_library)
