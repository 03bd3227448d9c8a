-- The first script. It runs once when the game has started; a restart of the game calls Reset.

function Reset()
end
