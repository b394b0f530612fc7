using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Chat;

public sealed class ChatTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_private_line_reaches_both_once_and_waits_unread_until_it_is_marked()
    {
        var (ada, bo) = await Friends();
        await Write(ada, bo, new("Shall we <b>play</b>?", MessageType.Free));
        foreach (var side in (SocialPlayer[])[ada, bo])
        {
            var told = await side.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED);
            Assert.Equal((true, (long)bo.Player.Id, (long)ada.Player.Id, "Shall we bplay/b?"),
                (told.IsDone, told.ReceiverUserId, told.Message!.Sender, told.Message.Value));
        }
        var chat = Assert.Single((await Chats(bo)).Chats);
        Assert.True(chat.Messages.Single().Timestamp > chat.LastReadTimestamp);

        await bo.Ask(PrivateChatCommands.MARK_AS_READ, new MarkPrivateChatAsRead { ReceiverUserId = ada.Player.Id });
        await bo.Ping();
        await Write(ada, bo, new("Still there?", MessageType.Free));
        await bo.Wait(PrivateChatCommands.RECEIVED);
        chat = (await Chats(bo)).Chats.Single();
        Assert.Equal([false, true], chat.Messages.Select(line => line.Timestamp > chat.LastReadTimestamp));
        Assert.Equal(1, bo.Received.Count(message =>
            message.Command == PrivateChatCommands.RECEIVED && message.Payload.Object("privateChatMessageData")!.Text("value") == "Still there?"));
    }

    [Fact]
    public async Task Letters_of_muted_or_banned_players_and_strangers_reach_nobody()
    {
        var (ada, bo) = await Friends();
        Assert.Equal(ada.Player.Id, (await bo.Player.Ask(new MutePlayer { UserId = ada.Player.Id })).Players!.Single().UserId);
        await Write(ada, bo, new("Hello?", MessageType.Free));
        Assert.Equal(ChatRefusal.MUTED, (await ada.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED)).Reason);
        Assert.Empty((await bo.Player.Ask(new UnmutePlayer { UserId = ada.Player.Id })).Players!);

        var until = server.Now.ToUnixTimeSeconds() + 600;
        await server.Switch($$"""{"switch":"chatBan","userId":{{ada.Player.Id}},"until":{{until}}}""");
        Assert.Equal(until, (await ada.Wait<PrivateChats>(PrivateChatCommands.INIT)).ChatBanUntil);
        await Write(ada, bo, new("Hello?", MessageType.Free));
        var refused = await ada.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED);
        Assert.Equal((ChatRefusal.BANNED, until), (refused.Reason, refused.ChatBanUntil));
        await server.Switch($$"""{"switch":"chatBan","userId":{{ada.Player.Id}},"until":0}""");
        Assert.Equal(0, (await ada.Wait<PrivateChats>(PrivateChatCommands.INIT)).ChatBanUntil);

        using var stranger = await Connect(await server.NewGuest());
        await Write(stranger, bo, new("Buy chips here", MessageType.Free));
        await stranger.Ping();
        Assert.Empty((await Chats(bo)).Chats);
    }

    [Fact]
    public async Task After_too_many_lines_a_player_gets_the_last_one_back_and_can_go_on_after_a_while()
    {
        var (ada, bo) = await Friends();
        for (var i = 0; i <= TalkPace.MOST; i++) await Write(ada, bo, new($"line {i}", MessageType.Free));
        PrivateChatMessageReceived told;
        do told = await ada.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED);
        while (told.IsDone);
        Assert.Equal((ChatRefusal.TOO_FAST, (long)bo.Player.Id, $"line {TalkPace.MOST}"), (told.Reason, told.ReceiverUserId, told.Message?.Value));
        await server.Switch("""{"switch":"clock","forwardSeconds":50}""");
        await Write(ada, bo, told.Message!);
        Assert.True((await ada.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED)).IsDone);
        Assert.Equal(TalkPace.MOST + 1, (await Chats(bo)).Chats.Single().Messages.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_villager_answers_several_letters_once_as_soon_as_they_are_here(bool isHere)
    {
        using var ada = await Connect(await server.NewGuest());
        var now = server.Now.ToUnixTimeSeconds();
        // The test needs a villager who neither comes nor leaves before they have answered.
        var friend = Villager.All.First(villager => VillagerSchedule.IsHere(villager, now) == isHere && VillagerSchedule.IsHere(villager, now + 120) == isHere);
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        for (var i = 0; i < 2; i++)
            await ada.Ask(PrivateChatCommands.SEND, new SendPrivateChatMessage { ReceiverUserId = friend.Id, Message = new("Tea?", MessageType.Free) });
        await ada.Ping();
        await server.Switch("""{"switch":"clock","forwardSeconds":20}""");
        if (!isHere)
        {
            await server.Pause(0.1);
            Assert.DoesNotContain((await Chats(ada)).Chats.Single().Messages, line => line.Sender == friend.Id);
            var comes = Enumerable.Range(1, 2_000).First(minute => VillagerSchedule.IsHere(friend, now + 60 * minute));
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{60 * comes}}}""");
        }
        await ada.Wait(PrivateChatCommands.RECEIVED, told => SocketRecord.Read<PrivateChatMessageReceived>(told).Message!.Sender == friend.Id);
        await server.Switch("""{"switch":"clock","forwardSeconds":20}""");
        await ada.Ping();
        var answer = Assert.Single((await Chats(ada)).Chats.Single().Messages, line => line.Sender == friend.Id);
        Assert.True(answer.ItemId > 0);
    }

    [Fact]
    public async Task A_letter_that_crosses_a_villagers_answer_is_answered_too()
    {
        using var ada = await Connect(await server.NewGuest());
        var now = server.Now.ToUnixTimeSeconds();
        var friend = Villager.All.First(villager => VillagerSchedule.IsHere(villager, now) && VillagerSchedule.IsHere(villager, now + 300));
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        var letter = new SendPrivateChatMessage { ReceiverUserId = friend.Id, Message = new("Tea?", MessageType.Free) };
        await ada.Ask(PrivateChatCommands.SEND, letter);
        var answeredAt = await Answer(20);
        await ada.Ask(PrivateChatCommands.SEND, letter);
        await ada.Ping();
        // The letter gets the same time stamp as the villager's answer, however slow the machine is.
        await server.Ask(game => game.Database.Execute(
            $"UPDATE private_line SET sent_at = {answeredAt} WHERE id = (SELECT max(id) FROM private_line WHERE sender = {ada.Player.Id})"));
        Assert.True(await Answer(80) > answeredAt);

        async Task<long> Answer(int seconds)
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
            PrivateChatMessageReceived told;
            do told = await ada.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED);
            while (told.Message!.Sender != friend.Id);
            return told.Message.Timestamp;
        }
    }

    [Fact]
    public async Task A_letter_that_was_answered_by_an_invitation_gets_no_second_answer_after_a_restart()
    {
        using var ada = await Connect(await server.NewGuest());
        var start = server.Now.ToUnixTimeSeconds();
        Villager[] friends =
            [.. Villager.All.Where(villager => VillagerSchedule.IsHere(villager, start) && VillagerSchedule.IsHere(villager, start + 900)).Take(2)];
        foreach (var friend in friends) await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        // Every fourth answer is an invitation. It comes before the player has been here for five minutes, since villagers then also invite
        // them without a letter.
        for (var letter = 1; letter <= 4; letter++)
        {
            await Write(ada, friends[0]);
            await (letter < 4 ? ada.Wait(PrivateChatCommands.RECEIVED, told => IsFrom(told, friends[0])) : ada.Wait(FriendEvents.GAME_INVITE));
        }
        var before = server.Now;
        await server.Restart();
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{(int)Math.Ceiling((before - server.Now).TotalSeconds)}}}""");

        using var again = await Connect(ada.Player);
        await Write(again, friends[1]);
        await again.Wait(PrivateChatCommands.RECEIVED, told => IsFrom(told, friends[1]));
        await again.Ping();
        Assert.Equal(3, (await Chats(again)).Chats.Single(chat => chat.ReceiverUserId == friends[0].Id).Messages.Count(line => line.Sender == friends[0].Id));

        async Task Write(SocialPlayer player, Villager friend)
        {
            await player.Ask(PrivateChatCommands.SEND, new SendPrivateChatMessage { ReceiverUserId = friend.Id, Message = new("Tea?", MessageType.Free) });
            await player.Ping();
            await server.Switch("""{"switch":"clock","forwardSeconds":70}""");
        }

        static bool IsFrom(SocketObject told, Villager friend) => SocketRecord.Read<PrivateChatMessageReceived>(told).Message!.Sender == friend.Id;
    }

    [Fact]
    public async Task Villagers_answer_letters_without_repeating_themselves_or_talking_about_a_hand()
    {
        using var ada = await Connect(await server.NewGuest());
        var now = server.Now.ToUnixTimeSeconds();
        Villager[] friends =
            [.. Villager.All.Where(villager => VillagerSchedule.IsHere(villager, now) && VillagerSchedule.IsHere(villager, now + 400)).Take(6)];
        foreach (var friend in friends) await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        // Each villager gets only three letters, since every fourth answer is an invitation.
        for (var letter = 0; letter < 3; letter++)
        {
            foreach (var friend in friends)
                await ada.Ask(PrivateChatCommands.SEND, new SendPrivateChatMessage { ReceiverUserId = friend.Id, Message = new("Tea?", MessageType.Free) });
            await ada.Ping();
            await server.Switch("""{"switch":"clock","forwardSeconds":80}""");
            for (var answers = 0; answers < friends.Length;)
                if ((await ada.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED)).Message!.Sender != ada.Player.Id) answers++;
        }
        var things = (await ada.Player.Ask(new GetItems { FetchItemList = true })).ItemList!.ToDictionary(static thing => thing.ItemId);
        foreach (var chat in (await Chats(ada)).Chats)
        {
            ItemData[] said = [.. chat.Messages.Where(line => line.Sender != ada.Player.Id).Select(line => things[line.ItemId])];
            Assert.All(said.Zip(said.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
            Assert.DoesNotContain(said[1..], static thing => thing.HasTag(ItemTags.HELLO));
            Assert.DoesNotContain(said, static thing => thing.LanguageKeyName is "SAY_NICE_HAND" or "SAY_WELL_PLAYED" or "SAY_THAT_WAS_CLOSE");
        }
    }

    [Fact]
    public async Task Chat_at_a_table_reaches_everybody_long_lines_are_cut_and_stickers_are_used_up()
    {
        var table = await server.Seat([0, 1]);
        using var duel = new Duel(table);
        var (ada, bo) = (table[0], table[1]);
        await server.Switch($$"""{"switch":"give","userId":{{ada.Player.Id}},"itemId":{{ItemIds.STICKERS}},"amount":1}""");
        await Say(new(new string('a', 5_000), MessageType.Free));
        await Say(new($"{ItemIds.SHORT_TEXTS}", MessageType.ShortText));
        await Say(new($"{ItemIds.STICKERS}", MessageType.Sticker));
        await Say(new($"{ItemIds.STICKERS}", MessageType.Sticker));
        await ada.Wait(TableChatCommands.RECEIVED, told => told.Text("error") == ChatRefusal.NOT_OWNED);
        await bo.Ping();
        for (var i = 0; i < 3; i++) await bo.Wait(TableChatCommands.RECEIVED);
        Assert.Equal([new string('a', 137) + "...", $"{ItemIds.SHORT_TEXTS}", $"{ItemIds.STICKERS}"],
            bo.Received.Where(message => message.Command == TableChatCommands.RECEIVED)
            .Select(message => SocketRecord.Read<ChatMessage>(message.Payload).Message!.Value));

        Task Say(Message message) => ada.Ask(TableChatCommands.SEND, new SpokenMessage { Message = message });
    }

    private static Task Write(SocialPlayer from, SocialPlayer to, Message message) =>
        from.Ask(PrivateChatCommands.SEND, new SendPrivateChatMessage { ReceiverUserId = to.Player.Id, Message = message });

    private static async Task<PrivateChats> Chats(SocialPlayer player)
    {
        await player.Ask(PrivateChatCommands.INIT);
        return await player.Wait<PrivateChats>(PrivateChatCommands.INIT);
    }

    private async Task<(SocialPlayer, SocialPlayer)> Friends()
    {
        var (ada, bo) = (await Connect(await server.NewGuest()), await Connect(await server.NewGuest()));
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{bo.Player.Id}}}""");
        return (ada, bo);
    }

    private async Task<SocialPlayer> Connect(HttpPlayer player)
    {
        var line = new SocialPlayer(server.Address, player);
        await line.Join();
        return line;
    }
}
