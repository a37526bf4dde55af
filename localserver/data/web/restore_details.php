<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Forgotten password</title>
<link rel="stylesheet" href="/style.css">
<main>
<h1>Forgotten password</h1>
<p>The server on this machine sends no mail, and can't tell a password: it doesn't know it. Register again, or play as a guest.</p>
</main>
