[assembly: AssemblyFixture(typeof(Tests.ScaledWindow))]
