# Compiles the sources of a folder in batches, each as one translation unit: their shared headers and templates are
# then processed once. A source's batch follows from a hash of its name, so adding a file changes one batch only and
# the compiler cache keeps the others. File-local names must therefore be unique within a folder.
option(BATCHES "Compile several sources as one translation unit" ON)
set(BATCH_SIZE 10) # the most sources per batch, on average

function(batch_sources target)
  if(NOT BATCHES)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  list(TRANSFORM sources PREPEND "${CMAKE_SOURCE_DIR}/" REGEX "^[^/]")
  set(folders)
  foreach(source ${sources})
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    cmake_path(GET source PARENT_PATH folder)
    string(REPLACE "/" "_" folder ${folder})
    list(APPEND folders ${folder})
    list(APPEND in_${folder} ${source})
  endforeach()
  list(REMOVE_DUPLICATES folders)

  set(batches)
  foreach(folder ${folders})
    list(LENGTH in_${folder} size)
    set(count 1) # a power of two: a growing folder splits its batches and never mixes them
    while(size GREATER BATCH_SIZE)
      math(EXPR count "${count} * 2")
      math(EXPR size "(${size} + 1) / 2")
    endwhile()
    foreach(source ${in_${folder}})
      string(MD5 hash ${source})
      string(SUBSTRING ${hash} 0 4 hash)
      math(EXPR index "0x${hash} % ${count}")
      list(APPEND batches ${folder}_${index})
      string(APPEND text_${folder}_${index} "#include \"${source}\"\n")
    endforeach()
  endforeach()
  list(REMOVE_DUPLICATES batches)

  set(files)
  foreach(batch ${batches})
    set(file ${CMAKE_BINARY_DIR}/batches/${batch}.cpp)
    file(CONFIGURE OUTPUT ${file} CONTENT "${text_${batch}}" @ONLY) # written only when it changes
    list(APPEND files ${file})
  endforeach()
  set_target_properties(${target} PROPERTIES SOURCES "${files}")
  target_compile_options(${target} PRIVATE "SHELL:-iquote ${CMAKE_SOURCE_DIR}")
endfunction()
