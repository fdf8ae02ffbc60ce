# Modules of windows: what they are built with, how they are signed, and the function that builds one.

# The key that signs them. The first build makes one of its own; a release names another.
set(SIGNING_KEY "$ENV{HOME}/.config/korvale/signing-key.pem" CACHE FILEPATH "Ed25519 key that signs modules of windows")
if(NOT EXISTS ${SIGNING_KEY})
    get_filename_component(folder ${SIGNING_KEY} DIRECTORY)
    file(MAKE_DIRECTORY ${folder})
    execute_process(COMMAND openssl genpkey -algorithm ed25519 -out ${SIGNING_KEY} COMMAND_ERROR_IS_FATAL ANY)
    file(CHMOD ${SIGNING_KEY} PERMISSIONS OWNER_READ OWNER_WRITE)
endif()

# The interface between program and windows is every header that both see, the messages' too: a window built with others
# must not run.
set(facts ${CMAKE_BINARY_DIR}/generated/build)
file(MAKE_DIRECTORY ${facts})
execute_process(COMMAND openssl pkey -in ${SIGNING_KEY} -pubout -out ${facts}/signing-key.pem
                COMMAND_ERROR_IS_FATAL ANY)
file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*.h)
list(FILTER headers EXCLUDE REGEX "/src/(app|windows)/")
list(APPEND headers ${CMAKE_BINARY_DIR}/src/protocol/generated/headers.sums)
add_custom_command(
    OUTPUT ${facts}/interface.txt ${facts}/BuildFacts.h
    COMMAND ${CMAKE_COMMAND} -DFACTS=${facts} "-DHEADERS=${headers}"
            "-DFLAGS=${CMAKE_CXX_FLAGS}" -P ${CMAKE_SOURCE_DIR}/cmake/BuildFacts.cmake
    DEPENDS ${headers} ${CMAKE_SOURCE_DIR}/cmake/BuildFacts.cmake VERBATIM)
add_custom_target(build_facts DEPENDS ${facts}/BuildFacts.h)

# A module with its package NAME.dll.bytes.
set(WINDOWS_FOLDER ${CMAKE_BINARY_DIR}/content/Builds/Code)
function(add_windows NAME)
    add_library(${NAME} MODULE ${ARGN})
    target_link_libraries(${NAME} PRIVATE game warnings)
    target_compile_options(${NAME} PRIVATE ${COLD_CODE_FLAGS})
    set_target_properties(${NAME} PROPERTIES PREFIX "")
    set(package ${WINDOWS_FOLDER}/${NAME}.dll.bytes)
    add_custom_command(
        OUTPUT ${package}
        COMMAND ${CMAKE_SOURCE_DIR}/scripts/package-module.sh $<TARGET_FILE:${NAME}> ${facts}/interface.txt
                ${SIGNING_KEY} ${package}
        DEPENDS ${NAME} ${facts}/interface.txt ${CMAKE_SOURCE_DIR}/scripts/package-module.sh VERBATIM)
    add_custom_target(${NAME}_package ALL DEPENDS ${package})
endfunction()
