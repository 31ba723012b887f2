# Run by the target phone_files. Writes the folder TO, with all files that the game needs on a phone.
file(REMOVE_RECURSE ${TO})
file(COPY assets/ ${STATIC_DATABASE} backend/content/bots.json DESTINATION ${TO}
     REGEX ${WITHOUT} EXCLUDE)

# Of the installed fonts, take only those that the game can open. "%s" is the weight.
file(READ engine/drawing/Fonts.cpp source)
string(REGEX MATCHALL "(open|true)type/[^\"]+" fonts "${source}")
foreach(font IN LISTS fonts)
  foreach(weight Regular Bold)
    string(REPLACE %s ${weight} file ${font})
    cmake_path(GET file PARENT_PATH folder)
    file(MAKE_DIRECTORY ${TO}/fonts/${folder})
    file(COPY_FILE /usr/share/fonts/${file} ${TO}/fonts/${file})
  endforeach()
endforeach()
