<!doctype html>
<meta charset="utf-8">
<title>Forgotten password</title>
<h1>Forgotten password</h1>
<p>The server on this machine sends no mail. Its accounts are files in the game's own folder: delete the file of the account and register again.</p>
