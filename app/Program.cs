Console.WriteLine("Duskmire: there is no match to play yet.");
