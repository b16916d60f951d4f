public sealed class UIGameChatTests : IDisposable, IInteractionSender
{
    private readonly TestBoard board = new();
    private readonly List<string> sent = [];

    public UIGameChatTests() => MatchInteractions.Instance.Sender = this;

    private static UIGameChat Chat => UIManager.GetGameChat()!;

    public void Dispose() => board.Dispose();

    void IInteractionSender.SendEmoteMessage(EmoteType emote) => sent.Add($"emote {emote.Id}");

    void IInteractionSender.SendInteraction(string rpcName, object[] parameters) => sent.Add(string.Join(' ', [rpcName, .. parameters]));

    [Fact]
    public void AnEmoteOfThePanelIsShownAndSentAndGoesByItself()
    {
        board.Press("chat");
        board.Wait(0.3);
        board.Press("Thanks!");
        (Chat.GetBubble(0).Shown?.Id, Chat.IsPanelShown).ShouldBe((1, false));
        sent.ShouldBe(["emote 1"]);

        board.Wait(4);
        Chat.GetBubble(0).Shown.ShouldBeNull();
    }

    [Fact]
    public void TheOpponentsEmotesAndChoicesAppearAtTheOpponentsHero()
    {
        MatchInteractions.Instance.ReceiveEmote(0, EmoteDatabase.Instance.First());
        board.View.TriggerEmote(1, emoteID: 9999, delay: 0);
        board.View.TriggerEmote(1, emoteID: 23, delay: 2);
        board.Wait(1.5);
        Chat.GetBubble(1).Shown!.EmoteText.ShouldBe("Thanks!");
        board.Wait(1);
        Chat.GetBubble(1).Shown!.EmoteText.ShouldBe("I choose Attack cards.");
    }

    [Fact]
    public void TouchesAreSentButHoveringIsNot()
    {
        var buff = UIManager.GetBuffLaneCard(1, 0)!;
        board.Input.MovePointer(TestBoard.PixelOf(buff.Rect));
        board.Wait(1);
        sent.ShouldBeEmpty();

        board.Press(buff.Rect);
        board.Press(UIManager.GetPlayerAnchor(1)!);
        board.Press(UIManager.GetCardHandAnchorByIndex(4)!, seconds: 0.4);
        sent.ShouldBe([
            $"SendBuffInteraction 1 {buff.GetRuntimeCardID()} {buff.GetAssetID()}",
            "SendHeroInteraction 1",
            "SendCardInteraction",
        ]);
    }

    [Fact]
    public void EachTouchOfTheOpponentLiftsAnotherCardForAMoment()
    {
        var lifts = UIManager.GetOpponentInteractions()!;
        for (var touch = 0; touch < 20; touch++)
        {
            var before = lifts.Lifted;
            MatchInteractions.Instance.Handler!.OnCardInteraction(1);
            lifts.Lifted.ShouldNotBe(before);
            lifts.Lifted!.Value.ShouldBeLessThan(UIManager.GetNumCardsInHand(1));
        }
        board.Wait(1.6);
        lifts.Lifted.ShouldBeNull();
    }
}
