# Most of a file's compile time goes into the headers that it shares with its neighbours. So the sources of a folder are
# compiled as one unit, and a name that is private to a file must not be used by another file of its folder.
# Replaces the sources in the list LIST by their units.
function(join_by_folder LIST)
    set(folders)
    foreach(source ${${LIST}})
        get_filename_component(folder ${source} DIRECTORY)
        file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
        string(REPLACE / - folder ${folder})
        # By a relative path, so that the unit is the same in every checkout and found in the cache.
        file(RELATIVE_PATH source ${CMAKE_BINARY_DIR}/units ${source})
        string(APPEND text_${folder} "#include \"${source}\"\n")
        list(APPEND folders ${folder})
    endforeach()
    list(REMOVE_DUPLICATES folders)
    set(units)
    foreach(folder ${folders})
        file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/units/${folder}.cpp CONTENT "${text_${folder}}")
        list(APPEND units ${CMAKE_BINARY_DIR}/units/${folder}.cpp)
    endforeach()
    set(${LIST} ${units} PARENT_SCOPE)
endfunction()
