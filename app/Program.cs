Console.WriteLine("Quarterturn: there is no match to play yet.");
