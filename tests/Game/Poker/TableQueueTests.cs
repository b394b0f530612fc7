using Quillfern.Engine;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Tests.Poker;

public sealed class TableQueueTests : StageTest
{
    private readonly TableQueue m_Queue = new();
    private readonly List<string> m_Played = [];

    public TableQueueTests() => Stage.Root.Add(new Node { With = { m_Queue } });

    [Fact]
    public void Messages_of_a_table_are_shown_one_after_the_other()
    {
        var (first, second) = (Add("first"), Add("second"));
        Add("third");
        Stage.Step();
        Assert.Equal(["first"], m_Played);
        first.End();
        first.End();
        Assert.Equal(["first", "second"], m_Played);
        second.End();
        Assert.Equal(["first", "second", "third"], m_Played);
    }

    [Fact]
    public void Waiting_messages_speed_up_the_table_and_too_many_overflow_its_queue()
    {
        var hasOverflown = false;
        m_Queue.Overflowed += () => hasOverflown = true;
        Add("shown");
        Stage.Step();
        Add("waits");
        Add("doesn't count", counts: false);
        Assert.False(m_Queue.InstantAnimation);
        Add("waits too");
        Assert.True(m_Queue.InstantAnimation);
        for (var i = 0; i < 7; i++) Add("more", counts: false);
        Assert.False(hasOverflown);
        Add("one too many", counts: false);
        Assert.True(hasOverflown);
    }

    [Fact]
    public void A_message_that_fails_or_never_ends_does_not_stop_the_table()
    {
        m_Queue.Add(new TableStep(static _ => throw new InvalidOperationException("Broken."), counts: true, "broken"));
        Add("endless");
        Add("next");
        Stage.Step();
        Assert.Equal(["endless"], m_Played);
        Expect(errors: 1);
        Wait(21);
        Assert.Equal(["endless", "next"], m_Played);
        Expect(errors: 1);
    }

    [Fact]
    public void A_message_that_is_being_shown_when_the_computer_falls_asleep_is_shown_to_its_end()
    {
        var shown = Add("shown");
        Add("next");
        Stage.Step();
        Stage.Step(100);
        Wait(2);
        Assert.Equal(["shown"], m_Played);
        shown.End();
        Assert.Equal(["shown", "next"], m_Played);
    }

    [Fact]
    public void A_player_who_has_left_is_told_no_more_though_the_message_on_the_screen_ends()
    {
        var shown = Add("shown");
        Add("waits");
        Stage.Step();
        m_Queue.Close();
        Add("comes late");
        shown.End();
        Stage.Step();
        Assert.Equal(["shown"], m_Played);
    }

    [Fact]
    public void Messages_about_other_things_keep_their_order_and_never_overflow_the_queue()
    {
        var hasOverflown = false;
        m_Queue.Overflowed += () => hasOverflown = true;
        m_Queue.WhenShown(() => m_Played.Add("at once"));
        var (hand, next) = (Add("hand"), Add("next hand"));
        for (var i = 0; i < 20; i++) m_Queue.WhenShown(() => m_Played.Add("points"));
        Add("another");
        Assert.False(hasOverflown);
        Stage.Step();
        hand.End();
        Assert.Equal(["at once", "hand", "next hand"], m_Played);
        next.End();
        Assert.Equal([.. Enumerable.Repeat("points", 20), "another"], m_Played.Skip(3));
        m_Queue.WhenShown(() => m_Played.Add("of who has left"));
        m_Queue.Close();
        Assert.Equal("of who has left", m_Played[^1]);
    }

    private TableStep Add(string name, bool counts = true)
    {
        var step = new TableStep(_ => m_Played.Add(name), counts, name);
        m_Queue.Add(step);
        return step;
    }
}
