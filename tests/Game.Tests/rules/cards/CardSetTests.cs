/// <summary>Cards of the game whose text takes more than one effect to keep.</summary>
public class CardSetTests
{
    [Theory]
    [InlineData("Folded Map", "me buffs[It] deck[Flame Spark Moss] | use It | me buffs[It@1] hand[Flame Spark]")]
    [InlineData("Rolled Sentry", "me 20 hand[It]; foe hand[Slash] | play It, turn, foe play Slash | me 20")]
    [InlineData("Bramble Gate", "me 20 hand[It]; foe 20 hand[Slash] | play It, turn, foe play Slash | me 18; foe 18")]
    [InlineData("Blue Umbrella", "me hand[It]; foe 20 | play It, turn, turn | foe 19")]
    [InlineData("Sanctuary", "me 20 hand[It]; foe hand[Slash] | play It, foe play Slash | me 22; foe hand[Slash]")]
    [InlineData("Shambler", "me 13 hand[It] | play It | me 18")]
    [InlineData("Shambler", "me 16 hand[It] | play It | me 19")]
    [InlineData("Root Knife", "me hand[Strip]; foe items[It] buffs[Moss Fern] | play Strip | foe buffs[Fern]")]
    [InlineData("Grandfather's Bust", "me 20 items[It]; foe hand[Slash Slap Slap] | foe play Slash, turn, foe turn, foe play Slap | me 14")]
    [InlineData("Rite of the Swallowed Sun", "me 20 buffs[It]; foe 20 hand[Salve] | foe play Salve | foe 20")]
    [InlineData("Abyss Hoarder", "me hand[Blast Flame Spark] buffs[It]; foe hand[Strip] deck[Moss] | play Blast, foe play Strip | me hand[Flame Spark] discard[It Blast]")]
    [InlineData("Mimicking Magmites", "me buffs[Leech It]; foe 20 | turn | foe 18")]
    [InlineData("Night Lurker", "me 20 hand[It] buffs[Moss]; foe 20 | play It -> Moss | me 22; foe 16")]
    [InlineData("Axius, the Unmoored", "me hand[It] items[Sling Bow]; foe 20 | use Sling, play It, use Bow | foe 13")]
    [InlineData("Tidewright's Fork", "me hand[Blast Flame] items[It]; foe 20 | play Blast | foe 11")]
    public void CardsKeepTheirWord(string card, string row) => Row.Check(row, card);
}
