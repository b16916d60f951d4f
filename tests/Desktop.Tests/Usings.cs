[assembly: AssemblyFixture(typeof(Tests.PlayerStudio))]
